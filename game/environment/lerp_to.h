// Carries an object to a point, once. Whoever starts it says from where.
#pragma once
#include "engine/object/object.h"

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
