// Things that move one object, frame by frame.
#pragma once
#include <array>

#include "engine/object/object.h"

// Carries an object between two places, faster and faster. Carriers with a life of their own derive
// from it and replace how it starts and stops.
class LerpMove : public Component {
 public:
  enum moveStates { STOP, MOVE_FORWARD, MOVE_BACKWARD };

  // ---- set by the scene
  Ref<Transform> movingParent;  // what it moves
  Ref<Transform>
      positionsHolder;  // its first two children mark the start and the end; then it goes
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

// Carries an object to a point, once. Whoever starts it says from where.
class LerpTo : public Component {
 public:
  Ref<Transform> lerpTransform, lerpToPoint;
  vec3 startPoint{0};
  bool lerp = false;    // it is on its way
  float lerpSpeed = 1;  // shares of the way a second

  void Frame() override;

 private:
  float lerp_index_ = 0;

  BOOST_DESCRIBE_CLASS(LerpTo, (Component), (lerpToPoint, lerpSpeed), (), ())
};

// Goes after another object: straight to it from where it began, or ever more slowly.
class FollowTransform : public Component {
 public:
  void SetTheTransform(Ref<Transform> myFollowTransform, float followSpeed,
                       bool linearLerpToFollowTransform, float linearLerpSpeed,
                       bool stopLinearWhenTargetReached);
  void ResetTheTransform() { target_ = nullptr; }  // it has lost it
  bool TargetReached() const;                      // sideways

  void Start() override { start_ = transform().position(); }
  void Frame() override;

 private:
  Ref<Transform> target_;
  vec3 start_{0};
  float speed_ = 0;
  bool straight_ = false, straight_until_reached_ = false;
  float straight_speed_ = 0, straight_index_ = 0;

  BOOST_DESCRIBE_CLASS(FollowTransform, (Component), (ResetTheTransform), (), ())
};

// A pupil that looks at something without leaving its eye.
class LookAtObject : public Component {
 public:
  Ref<Transform> lookAtTransform;
  bool activateLookAt = false;  // or else it goes back to the middle

  // ---- set by the scene
  Ref<Transform> eyeCenter;
  float radius = 0.5f, lookSpeed = 5;
  float lookAtObjectHeightCorrection = 0;

  void Frame() override;

 private:
  BOOST_DESCRIBE_CLASS(LookAtObject, (Component),
                       (lookAtTransform, eyeCenter, radius, lookSpeed,
                        lookAtObjectHeightCorrection),
                       (), ())
};

// What falls or rises at a steady speed: meteors, bombs.
class SimpleMovement : public Component {
 public:
  // ---- set by the scene
  Ref<Object> masterObject;  // the whole of it
  bool verticalLocalMovement = true;
  float verticalSpeed = 0;  // units a second
  bool destroy = false;     // after destroyTime
  float destroyTime = 5;

  void SetRandomVerticalSpeed(float min, float max);
  void SetRandomEulerAnglesInZ(float min, float max);
  void Set2DRandomScale(float min, float max);

  void Start() override;
  void Frame() override;

 private:
  BOOST_DESCRIBE_CLASS(SimpleMovement, (Component),
                       (masterObject, verticalLocalMovement, verticalSpeed, destroy, destroyTime,
                        SetRandomVerticalSpeed, SetRandomEulerAnglesInZ, Set2DRandomScale),
                       (), ())
};
