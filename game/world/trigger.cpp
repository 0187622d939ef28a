/*
 * Runs the places that react to a visitor. TriggerEnter tests the armed flag, the kind's `act` and
 * its `guest`, disarms the place and then calls `act`. The kinds entered here work through
 * `animator`, which Start looks up, so Start has to come before them.
 */
#include "game/world/trigger.h"

#include "engine/physics/collider.h"
#include "game/foundation/object_tree.h"
#include "game/machines/destroy_pillar.h"
#include "game/play/hero.h"
#include "game/words/letter_behaviour.h"
#include "game/world/falling_stones.h"

COMPONENTS(Trigger);

namespace {

void PlayClip(Trigger& place) { place.PlayClip(); }
void BeActive(Trigger& place) { place.animator->SetBool("activate", true); }

const Register<TriggerKind> kinds{
    {"none", {}},
    {"simple_trigger", {.act = PlayClip}},
    {"simple_hero_trigger", {.guest = "Player", .act = PlayClip}},
    {"monster_stones_trigger", {.guest = "monster", .act = PlayClip}},
    {"pillar", {.guest = "Player", .act = BeActive}},
};

// Beside one that waits for a letter: it counts also while he carries it there.
class MindsCarried : public Component {
 public:
  // Needs a Trigger on the same object. The zone itself is passed as the visitor, so a kind with a
  // `guest` would compare this object's own tag. The call comes again each frame while the letter
  // is held there, and `triggerActive` stops the repeats.
  void Frame() override {
    for (const Ref<Collider>& zone : object().GetAll<Collider>())
      if (LetterBehaviour::HeldUpInto(zone->bounds()))
        return object().Get<Trigger>()->TriggerEnter(*zone);
  }

 private:
  BOOST_DESCRIBE_CLASS(MindsCarried, (Component), (), (), ())
};

COMPONENTS(MindsCarried);

}  // namespace

void Trigger::Create() {
  if (triggerType->begin) triggerType->begin(*this);
  if (object().GetBelow<DestroyPillar>(Include::Everything))
    object().Add<FallingStones>().fallAtOnce = activatePhysics;
}

void Trigger::Start() { animator = myClasses::AnimationManager::GetMainAnimator(object()); }

void Trigger::TriggerEnter(Collider& other) {
  bool waits = triggerActive && triggerType->act;
  // An empty `guest` begins with the zero character and lets anybody in. A visitor with the wrong
  // tag leaves the place armed: "Player" doesn't use up "monster_stones_trigger".
  if (!waits || (*triggerType->guest && other.object().tag() != triggerType->guest)) return;
  // Comes before `act`, so that an act which arms the place again is not overruled.
  triggerActive = false;
  triggerType->act(*this);
}

// ---- for clips

void Trigger::PlayClip() { animator->SetTrigger("activate_trigger"); }

void Trigger::Deactivate() {
  // After a hit the animator's bool and the disarmed state both stay as they are.
  if (Hero::heroHitByTrap) return;
  ResetActivation();
  triggerActive = true;
}
void Trigger::ResetActivation() { animator->SetBool("activate", false); }

void Trigger::DestroyTriggerObjects() {
  for (const Ref<Object>& thing : triggerObjects)
    if (thing) Destroy(thing);
}

void Trigger::ResetTriggerObjectsAnimators() {
  for (const Ref<Object>& thing : triggerObjects)
    if (Ref<Animator> clips = thing ? thing->Get<Animator>() : nullptr)
      clips->SetTrigger("resetTrigger");
}
