// A place that makes things happen when somebody comes in. What happens is its kind.
//
// It can own a word: letters that stand there and are lit as if they had been spelled. The puzzles
// in trigger_puzzles.cpp build on that.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/graphics/renderer.h"
#include "engine/object/object.h"
#include "engine/physics/layers.h"

class Letter;
class LetterBehaviour;
class WordCraft;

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

  // ---- its word, and the letter that it lacks
  std::vector<Ref<Letter>> wordCraftLetters;
  std::string triggerLetter;       // "g"
  std::string resultingWordCraft;  // counts as found then; none: nothing does
  Ref<Transform> lerpPosition;     // the place of that letter
  Layers objectMask;               // what keeps it from coming, if it lies so far to the right
  float rayLength = 0;

  void ActivateWordCraft(int startIndex, int endIndex, bool playWordCraftSound);
  void ResetWordCraftLetters();
  static void ActivateColliders(const Object& parent, bool condition);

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
  static Ref<LetterBehaviour> LetterIn(const Collider& other);  // if that is the body of one
  Ref<WordCraft> words() const;
  int word_length() const { return static_cast<int>(wordCraftLetters.size()); }
  void Fill(int slot, Ref<Letter> letter);
  void Pull(Ref<LetterBehaviour> letter, float speed);
  void StopPull() { pulled_ = nullptr; }
  bool ObjectIsBetween() const;

  Ref<Animator> animator_;
  Ref<LetterBehaviour> pulled_;  // it glides to its place

 private:
  void Act(Collider& other);
  void OpenTutorialGate();
  void GoDown();
  void ParentLetter(Collider& other);
  void LerpLetter();
  void ActivatePillarPhysics();
  void PlayClip();

  float pull_speed_ = 1;
  int strikes_ = 0;

  BOOST_DESCRIBE_CLASS(Trigger, (Component),
                       (triggerType, triggerObjects, wordCraftLetters, triggerLetter,
                        resultingWordCraft, lerpPosition, objectMask, rayLength, activatePhysics,
                        StrikeRocksWithStrikeCount, ActivateTrigger, Deactivate, ResetActivation,
                        DestroyTriggerObjects, ResetTriggerObjectsAnimators, ResetWordCraftLetters,
                        PlayClip),
                       (), ())
};
