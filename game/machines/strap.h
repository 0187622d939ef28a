// A trap that says TRAP. It rests until something comes near, opens wider, and snaps at what is
// within its reach. Each snap at anything but him shakes the hook above it, and the third one drops
// its s. Laid before the T, that one makes a STRAP of it: a bridge that harms nobody.
//
//   {"template": "machines/trap", "name": "trap", "position": [32, 0], "children": [
//     {"name": "hook", "position": [-14, 9]}]}
//
// An evil one has no s. It belongs to a Lie, which sets it off and disarms it.
#pragma once
#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "game/foundation/renewed.h"
#include "game/words/letter_source.h"

class HintArea;
class LerpTo;
class LetterBehaviour;
class Trigger;

class Strap : public Component, public LetterSource {
 public:
  // ---- set by the template
  Ref<Transform> distancePoint;  // from where it measures
  Ref<Animator> hook;            // holds the s
  Ref<Transform> hanging;        // the picture of the s there
  bool isEvil = false;
  bool activateLetterSAtoOnce = false;  // it falls as soon as the trap is there

  void ActivateLetterSAtOnce();  // the same for clips and levers
  bool TrapAttackedThreeTimes() const { return trapHits > 2; }
  std::string letters_to_come() const override { return isEvil ? "" : "s"; }

  // ---- for the hero and the Lie
  bool lieTriggered = false;  // it no longer looks for itself
  void ActivateTrap(bool condition);
  Routine ActivateIdle(float waitTime, bool condition);
  void HeroDied();  // in it

  void Start() override;
  void Frame() override;
  void TriggerEnter(Collider& other) override;
  void TriggerExit(Collider& other) override;
  void Check(Proof& proof) override;

 private:
  float DistanceToObjects() const;
  void CountTrapHits();  // by its clip, at each snap
  void SwingHook();      // in its place when it has caught him: no death does his work
  void LetGoOfS();
  void DropS();
  void Keep(LetterBehaviour& s);  // in whichever life it is
  void CheckDistanceToS();        // in each frame, and whenever a clip wants to know at once
  void CheckIfHeroIsDead();       // by its clip: tells it to "stay" when it has caught him
  void ActivateStrap();
  void TakeS();  // by its clip: from now on the s is a part of its picture
  Ref<LetterBehaviour> FallenS() const;

  Ref<Trigger> triggerScript;
  std::vector<Ref<Transform>> distanceObjects;  // that came near
  Ref<Animator> animator;

  static inline PerChapter<int> trapHits = 0;  // no death undoes them

  BOOST_DESCRIBE_CLASS(Strap, (Component),
                       (distancePoint, hook, hanging, isEvil, activateLetterSAtoOnce,
                        ActivateLetterSAtOnce, CountTrapHits, SwingHook, CheckDistanceToS,
                        CheckIfHeroIsDead, TakeS),
                       (), ())
};
