// A lift that jerks its way down, or up, until it meets its brake ("falling_lift"). Words drive all
// others, and their clips say how high they rise; a lever drives a LeverPlarform.
#pragma once
#include "engine/animation/animator.h"

class Elevator : public Component {
 public:
  int direction = 0;  // 1: up, -1: down

  static void ActivateElevator(Ref<Animator> myAnimator) { myAnimator->SetTrigger("activate"); }

  // ---- for its clips and calls by name
  void StartMoving();
  void BrakeElevator();

  void Frame() override;
  void TriggerEnter(Collider& other) override;
  void Destroyed() override;

 private:
  float ElevatorSpeed();
  void CrashElevator();

  bool moveElevator = false;
  float elevatorSpeed = 0;
  Ref<Object> brake_;

  BOOST_DESCRIBE_CLASS(Elevator, (Component), (direction, StartMoving, BrakeElevator), (), ())
};
