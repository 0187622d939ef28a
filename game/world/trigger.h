// A place that makes things happen when somebody comes in. What happens is its kind.
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/graphics/renderer.h"
#include "engine/object/object.h"

class Letter;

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
    elevator_down            // the hero rides down
  };
  BOOST_DESCRIBE_NESTED_ENUM(Kind, none, simple_trigger, simple_hero_trigger,
                             monster_stones_trigger, pillar, craft_platform, trap, elevator_down)

  Kind triggerType = none;
  bool triggerActive = true;
  std::vector<Ref<Object>> triggerObjects;
  std::vector<Ref<Transform>> distanceObjects;  // who is in a trap

  // ---- its word: those of its letters that are there shine as if they had been spelled
  std::vector<Ref<Letter>> wordCraftLetters;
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
  void TriggerEnter(Collider& other) override;
  void TriggerExit(Collider& other) override;

 protected:
  Ref<Animator> animator_;

 private:
  void Act(Collider& other);
  void OpenTutorialGate();
  void GoDown();
  void ActivatePillarPhysics();
  void PlayClip();

  int strikes_ = 0;

  BOOST_DESCRIBE_CLASS(Trigger, (Component),
                       (triggerType, triggerObjects, activatePhysics, StrikeRocksWithStrikeCount,
                        ActivateTrigger, Deactivate, ResetActivation, DestroyTriggerObjects,
                        ResetTriggerObjectsAnimators, ResetWordCraftLetters, PlayClip),
                       (), ())
};
