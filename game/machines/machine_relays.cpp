// Small parts of machines that pass a movement or a call on.
#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "game/machines/use_machine.h"

namespace {

// A cable between its own place and a part that moves above it.
class CableScaleAnimation : public Component {
 public:
  Ref<Transform> topTransform;
  float scaleFactor = 1;  // of its picture's length

  void Frame() override {
    float length = topTransform->position().y - transform().position().y;
    transform().SetLocalScale({1, length * scaleFactor, 1});
  }

 private:
  BOOST_DESCRIBE_CLASS(CableScaleAnimation, (Component), (topTransform, scaleFactor), (), ())
};

// Lets the clip of a platform stop the dispenser that stands on it.
class PlatformEvents : public Component {
 public:
  void Create() override {
    if (auto machines = FindAll<UseMachine>(); !machines.empty()) myUseMachine = machines.front();
  }
  void StopUseMachine_BitCondition(int bitCondition) {
    if (myUseMachine) myUseMachine->StopMachine(bitCondition == 1);
  }

 private:
  Ref<UseMachine> myUseMachine;

  BOOST_DESCRIBE_CLASS(PlatformEvents, (Component), (StopUseMachine_BitCondition), (), ())
};

// Shows how long a lever stays down.
class TimerManager : public Component {
 public:
  void ActivateTimer() {
    if (Ref<Animator> clock = object().GetBelow<Animator>()) clock->SetTrigger("activate");
  }

 private:
  BOOST_DESCRIBE_CLASS(TimerManager, (Component), (ActivateTimer), (), ())
};

COMPONENTS(CableScaleAnimation, PlatformEvents, TimerManager);

}  // namespace
