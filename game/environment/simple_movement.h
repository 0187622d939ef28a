// What falls or rises at a steady speed: meteors, bombs.
#pragma once
#include "engine/object/object.h"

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
