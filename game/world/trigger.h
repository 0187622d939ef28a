// A place that makes things happen when somebody comes in. What happens is its kind.
//
// Beside a CarvedWord it waits for the letter that the word lacks. A lamp that says "glow" then:
//
//   {"template": "carved_word", "CarvedWord": {"word": "g[low]"},
//    "Trigger": {"triggerType": "parent_letter"}, "Animator": {"controller": "lamp"}}
//
// The puzzles in trigger_puzzles.cpp build on that.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/graphics/renderer.h"
#include "engine/object/object.h"
#include "engine/physics/layers.h"

class CarvedWord;
class Letter;
class LetterBehaviour;

class Trigger : public Component {
 public:
  enum Kind {
    none,
    simple_trigger,          // plays its clip, once
    simple_hero_trigger,     // the same, for the hero only
    monster_stones_trigger,  // for monsters only
    pillar,                  // begins to be active when the hero comes
    craft_platform,          // the gate to the first word scrambler
    trap,                    // watches whoever is in it
    elevator_down,           // the hero rides down
    parent_letter            // takes in the letter that its word lacks
  };
  BOOST_DESCRIBE_NESTED_ENUM(Kind, none, simple_trigger, simple_hero_trigger,
                             monster_stones_trigger, pillar, craft_platform, trap, elevator_down,
                             parent_letter)

  Kind triggerType = none;
  bool triggerActive = true;
  std::vector<Ref<Object>> triggerObjects;
  std::vector<Ref<Transform>> distanceObjects;  // who is in a trap

  // ---- its word: those of its letters that are there shine as if they had been spelled
  std::vector<Ref<Letter>> wordCraftLetters;
  Layers objectMask;  // what keeps the missing one from coming, if it lies so far to the right
  float rayLength = 0;
  bool shinesOn = false;  // once it is whole; or else its light goes over to what it lights

  void ActivateWordCraft(bool playWordCraftSound);
  void ResetWordCraftLetters();

  // ---- stones that fall when a monster has struck them often enough
  bool activatePhysics = false;  // they fall at once
  // True when they have come down.
  bool StrikeRocks(int strikeCount, const std::string& heroReactionAtStrikes,
                   const std::string& heroReactionAtFinalStrike,
                   const std::vector<std::string>& particleNames = {},
                   const std::vector<vec3>& positions = {}, SortingLayer sortingLayer = {},
                   int sortingOrder = 0);
  void StrikeRocksWithStrikeCount(int strikeCount) { StrikeRocks(strikeCount, "", ""); }

  // ---- for clips and calls by name
  void ActivateTrigger() { triggerActive = true; }
  void Deactivate();
  void ResetActivation();
  void DestroyTriggerObjects();
  void ResetTriggerObjectsAnimators();

  void Start() override;
  void Frame() override;
  void TriggerEnter(Collider& other) override;
  void TriggerExit(Collider& other) override;

 protected:
  static constexpr float kCalmly = 1, kHurried = 2;  // how a letter comes to its place
  // The loose letter whose body that is.
  static Ref<LetterBehaviour> LetterIn(const Collider& other);
  void NeedWord(bool shines);  // its own; it may shine without the missing letter
  bool IsMissing(const LetterBehaviour& letter) const;
  void TakeIn(Ref<LetterBehaviour> letter, float speed);
  virtual void LetOut();  // somebody has taken it, or it was blown away
  bool ObjectIsBetween() const;

  Ref<Animator> animator_;
  Ref<LetterBehaviour> taken_;  // the missing one, when it is there

 private:
  void Act(Collider& other);
  void OpenTutorialGate();
  void GoDown();
  void ParentLetter(Collider& other);
  Routine ShineFromTheStart();
  void LerpLetter();
  void ActivatePillarPhysics();
  void PlayClip();

  Ref<CarvedWord> word_;
  bool shines_ = false;
  float pull_speed_ = kCalmly;
  int strikes_ = 0;

  BOOST_DESCRIBE_CLASS(Trigger, (Component),
                       (triggerType, triggerObjects, objectMask, rayLength, shinesOn,
                        activatePhysics, StrikeRocksWithStrikeCount, ActivateTrigger, Deactivate,
                        ResetActivation, DestroyTriggerObjects, ResetTriggerObjectsAnimators,
                        ResetWordCraftLetters, PlayClip),
                       (), ())
};
