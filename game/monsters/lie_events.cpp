// What the Lie's clips make happen.
#include "game/foundation/part_of.h"
#include "game/monsters/lie.h"

namespace {

// Stands beside its animator.
class LieAnimationEvents : public PartOf<Lie> {
 public:
  void CheckStartAnimationState() { whole().CheckStartAnimationState(); }
  void BouncingInTheAirEnded() { whole().bouncingInTheAir = false; }
  void BounceEnded() { whole().bounce = false; }
  void StopLieAbsorvation() { whole().StopLieAbsorvation(); }
  void Snap() { whole().Snap(); }
  // Goes to the letter at the end of tried_, the latest one; with none there, or if it is gone,
  // nothing happens.
  void Bite() { whole().Bite(); }
  // Once it has detected its food, light changes nothing: FallApart returns at once.
  void CheckGoldenLights() { whole().CheckGoldenLights(); }
  // The letters in madeOf are given back before the object is destroyed.
  void Vanish() { whole().Vanish(); }

 private:
  BOOST_DESCRIBE_CLASS(LieAnimationEvents, (Component),
                       (CheckStartAnimationState, BouncingInTheAirEnded, BounceEnded,
                        StopLieAbsorvation, Snap, Bite, CheckGoldenLights, Vanish),
                       (), ())
};

COMPONENTS(LieAnimationEvents);

}  // namespace
