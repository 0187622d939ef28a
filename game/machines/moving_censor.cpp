// The carrier of a censor that goes along with whoever it watches.
#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "game/environment/movers.h"

namespace {

constexpr float kLeansBack = 0.55f, kWheelStops = 0.2f;  // seconds

class LerpMove_Censor : public LerpMove {
 public:
  Ref<Animator> wheelAnimator, mainParentAnimator;  // of the wheels, and of all of it

  void StartForwardMove() override { Run(StartMoveInSeconds()); }

  void StartBackwardMove() override {
    moveState = MOVE_BACKWARD;
    wheelAnimator->SetBool("forward", false);
  }

  void StopMovement() override {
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
  Routine StartMoveInSeconds() {
    mainParentAnimator->SetTrigger("start");
    wheelAnimator->SetTrigger("shake");
    co_await Seconds(kLeansBack);
    moveState = MOVE_FORWARD;
    wheelAnimator->SetBool("forward", true);
  }
  Routine SetWheelToStop() {
    co_await Seconds(kWheelStops);
    wheelAnimator->SetTrigger("stop");
  }

  BOOST_DESCRIBE_CLASS(LerpMove_Censor, (LerpMove), (wheelAnimator, mainParentAnimator), (), ())
};
COMPONENTS(LerpMove_Censor);

}  // namespace
