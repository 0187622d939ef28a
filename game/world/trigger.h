// A place where something happens when somebody comes in, mostly once. What happens is its kind:
//
//   "Trigger": {"triggerType": "simple_hero_trigger"}, "Animator": {"controller": "puzzles/gate"}
//
// A kind enters itself, from the file of the machine or the scene that it belongs to:
//
//   const Register<TriggerKind> kind{{"elevator_down", {.guest = "Player", .act = GoDown}}};
//
// One that has more to do brings a component: "parent_letter" a Gap (gap.h), for a word that lacks
// a letter. Scenes can write that in place of the Trigger, and tell it more.
#pragma once
#include <vector>

#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "game/foundation/register.h"

class Trigger;

struct TriggerKind {
  static constexpr const char* kWhat = "kind of trigger";
  const char* guest = "";                   // the tag of whom it waits for; none: anybody
  void (*act)(Trigger& place) = nullptr;    // once, until it is armed again
  void (*begin)(Trigger& place) = nullptr;  // with its object
};

class Trigger : public Component {
 public:
  Entered<TriggerKind> triggerType{"none"};
  bool triggerActive = true;                // armed
  std::vector<Ref<Object>> triggerObjects;  // that its clips can reset or destroy
  bool activatePhysics = false;             // the stones below it (falling_stones.h) fall at once

  Ref<Animator> animator;  // the main one of its object

  // ---- for clips and calls by name
  void PlayClip();
  void ActivateTrigger() { triggerActive = true; }
  void Deactivate();
  void ResetActivation();
  void DestroyTriggerObjects();
  void ResetTriggerObjectsAnimators();
  void GetChildren() {}  // its stones are looked for whenever they fall

  void Create() override;
  void Start() override;
  void TriggerEnter(Collider& other) override;

 private:
  BOOST_DESCRIBE_CLASS(Trigger, (Component),
                       (triggerType, triggerObjects, activatePhysics, PlayClip, ActivateTrigger,
                        Deactivate, ResetActivation, DestroyTriggerObjects,
                        ResetTriggerObjectsAnimators, GetChildren),
                       (), ())
};

template <class C>
void Bring(Trigger& place) {
  place.object().Add<C>();
}
