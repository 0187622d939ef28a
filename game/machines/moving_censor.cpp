// The carrier of a censor ("machines/moving_censor") that goes along with whoever it watches. At
// home its eye is shut.
#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "game/environment/lerp_move.h"
#include "game/world/assets.h"

namespace {

constexpr float kLeansBack = 0.55f, kWheelStops = 0.2f;  // seconds

class LerpMove_Censor : public LerpMove {
 public:
  Ref<Animator> wheelAnimator, mainParentAnimator;  // of the wheels, and of all of it

  // Nothing travels yet: the routine opens the eye and tips the carrier first, and moveState keeps
  // its old value until kLeansBack, 0.55 seconds, has passed.
  void StartForwardMove() override { Run(StartMoveInSeconds()); }

  // Sets off at once, without a wait, and leaves the eye as it is; StopMovement is what shuts it.
  void StartBackwardMove() override {
    moveState = MOVE_BACKWARD;
    wheelAnimator->SetBool("forward", false);
  }

  void StopMovement() override {
    Open(false);
    moveState = STOP;
    actualSpeed = 0;
    wheelAnimator->SetBool("forward", false);
    wheelAnimator->SetTrigger("shake");
    mainParentAnimator->SetTrigger("stop");
    Run(SetWheelToStop());
  }

  void Check(Proof& proof) override {
    for (const char* trigger : {"forward", "shake", "stop"})
      proof.ExpectParameter(wheelAnimator, trigger, "wheelAnimator");
    for (const char* trigger : {"start", "stop"})
      proof.ExpectParameter(mainParentAnimator, trigger, "mainParentAnimator");
  }

 private:
  void Open(bool on) {
    // The exchange hands back the old state, so a repeated call leaves the Assets alone. As open_
    // begins false, an Open(false) before the first start does nothing either.
    if (std::exchange(open_, on) == on) return;
    if (Ref<Assets> eye = movingParent->object().Get<Assets>()) eye->ActivateAsset(on, "", nullptr);
  }
  Routine StartMoveInSeconds() {
    Open(true);
    mainParentAnimator->SetTrigger("start");
    wheelAnimator->SetTrigger("shake");
    co_await Seconds(kLeansBack);
    moveState = MOVE_FORWARD;
    wheelAnimator->SetBool("forward", true);
  }
  // Goes on after StopMovement has returned: moveState is STOP by then, and the wheels have 0.2
  // seconds to shake before their own stop trigger.
  Routine SetWheelToStop() {
    co_await Seconds(kWheelStops);
    wheelAnimator->SetTrigger("stop");
  }

  bool open_ = false;

  BOOST_DESCRIBE_CLASS(LerpMove_Censor, (LerpMove), (wheelAnimator, mainParentAnimator), (), ())
};
COMPONENTS(LerpMove_Censor);

}  // namespace
