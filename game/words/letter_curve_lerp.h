// Sends a letter along a path, faster and faster downhill. It rests where that ends, such as on a
// teleporter, and is ground for the hero as soon as he is out of its way.
#pragma once
#include <vector>

#include "engine/object/component.h"

class LetterBehaviour;

class LetterCurveLerp : public Component {
 public:
  bool lerpThroughCurve = false;  // it is on its way

  void SetCurvePositions(std::vector<vec2> positions) { curve_ = std::move(positions); }

  void Start() override;
  void Frame() override;

 private:
  void FollowCurve();
  void BecomeGround();

  Ref<LetterBehaviour> letter_;
  std::vector<vec2> curve_;
  int from_ = 0;     // the point that it has left
  float share_ = 0;  // of the way to the next one
  float speed_ = 0;  // units a second
  float last_height_ = 0;

  BOOST_DESCRIBE_CLASS(LetterCurveLerp, (Component), (lerpThroughCurve), (), ())
};
