// What the Lie's clips make happen.
#include "engine/resources/proof.h"
#include "game/monsters/lie.h"

namespace {

// Stands beside its animator.
class LieAnimationEvents : public Component {
 public:
  void Create() override { lie_ = object().GetAbove<Lie>(); }
  void Check(Proof& proof) override {
    proof.Expect(bool(object().GetAbove<Lie>()), "enabled", "a Lie here or above");
  }

  void CheckStartAnimationState() { lie_->CheckStartAnimationState(); }
  void BouncingInTheAirEnded() { lie_->bouncingInTheAir = false; }
  void BounceEnded() { lie_->bounce = false; }
  void StopLieAbsorvation() { lie_->StopLieAbsorvation(); }
  void CheckGoldenLights() { lie_->CheckGoldenLights(); }
  void Vanish() { lie_->Vanish(); }

 private:
  Ref<Lie> lie_;

  BOOST_DESCRIBE_CLASS(LieAnimationEvents, (Component),
                       (CheckStartAnimationState, BouncingInTheAirEnded, BounceEnded,
                        StopLieAbsorvation, CheckGoldenLights, Vanish),
                       (), ())
};

COMPONENTS(LieAnimationEvents);

}  // namespace
