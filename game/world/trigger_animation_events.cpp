/*
 * Sets parameters on the animators of other things, chosen by an index into `calls`. Both clip
 * methods find the animator through AnimatorOf and then use the `trigger` name of the same entry,
 * while Check tests each entry's thing and parameter.
 */
#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "game/world/thing.h"

namespace {

// Lets its clip tell other things of the segment something, by the place in the list.
class TriggerAnimationEvents : public Component {
 public:
  struct Call {
    ThingRef thing;
    std::string trigger;
    BOOST_DESCRIBE_CLASS(Call, (), (thing, trigger), (), ())
  };
  std::vector<Call> calls;

  void TriggerAnimation_AnimationIndex(int animationIndex) {
    if (Ref<Animator> animator = AnimatorOf(animationIndex))
      animator->SetTrigger(calls[animationIndex].trigger);
  }
  void SetAnimationBoolTrue_AnimationIndex(int animationIndex) {
    if (Ref<Animator> animator = AnimatorOf(animationIndex))
      animator->SetBool(calls[animationIndex].trigger, true);
  }

  void Check(Proof& proof) override {
    for (const Call& call : calls) {
      Ref<Object> thing = call.thing.In(*this);
      // The parameter is looked up only when the thing was found, since `thing` is dereferenced
      // for it.
      if (proof.Expect(bool(thing), "calls", "the name of a thing of its segment"))
        proof.ExpectParameter(thing->GetBelow<Animator>(Include::Everything), call.trigger,
                              "calls");
    }
  }

 private:
  // `at` throws for an index outside the list, before the callers use their unchecked
  // `calls[animationIndex]`. With two entries, 0 and 1 are valid.
  Ref<Animator> AnimatorOf(int index) const { return calls.at(index).thing.In<Animator>(*this); }

  BOOST_DESCRIBE_CLASS(TriggerAnimationEvents, (Component),
                       (calls, TriggerAnimation_AnimationIndex,
                        SetAnimationBoolTrue_AnimationIndex),
                       (), ())
};

COMPONENTS(TriggerAnimationEvents);

}  // namespace
