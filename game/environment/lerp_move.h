// Carries an object between two places, faster and faster. Carriers with a life of their own derive
// from it and replace how it starts and stops.
#pragma once
#include <array>

#include "engine/object/object.h"

class LerpMove : public Component {
 public:
  enum moveStates { STOP, MOVE_FORWARD, MOVE_BACKWARD };

  // ---- set by the scene
  Ref<Transform> movingParent;     // what it moves
  Ref<Transform> positionsHolder;  // its first two children mark start and end; then it goes
  float moveForwardSpeed = 1, moveBackWardSpeed = 1;  // at most, in units a second
  float acceleration = 1;
  bool pingPongToStart = false;  // at the end it turns back by itself

  std::array<vec3, 2> positions{};
  moveStates moveState = STOP;
  float lerpIndex = 0;  // where it is, from 0 to 1
  float actualSpeed = 0;

  virtual void StartForwardMove() { moveState = MOVE_FORWARD; }
  virtual void StartBackwardMove() { moveState = MOVE_BACKWARD; }
  virtual void StopMovement();

  bool MovingForward() const { return moveState == MOVE_FORWARD; }
  bool MovingBackWard() const { return moveState == MOVE_BACKWARD; }

  void LerpMoveStart();
  void LerpMoveUpdate();

  void Start() override { LerpMoveStart(); }
  void Frame() override { LerpMoveUpdate(); }

 protected:
  void GetPositions();
  void Move(float direction, float speed);

 private:
  BOOST_DESCRIBE_CLASS(LerpMove, (Component),
                       (movingParent, positionsHolder, moveForwardSpeed, moveBackWardSpeed,
                        acceleration, pingPongToStart, StartForwardMove, StartBackwardMove,
                        StopMovement, LerpMoveStart),
                       (), ())
};
