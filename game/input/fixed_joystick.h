// A stick that stays in its place on a canvas. The knob follows the finger that came to it last, or
// the one before once that is up, and holds down the arrows of the HUD. Up and down are for ladders
// and edges.
//
//   "Image": {"sprite": "buttons/ring", "touchTarget": true},
//   "Fixed_Joystick": {"joystickImage": "knob"},
//   "Button": {"down": [{"target": "stick", "method": "TouchStart"}]}
#pragma once
#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"

class Hud;

class Fixed_Joystick : public Component {
 public:
  Ref<Image> joystickImage;       // the knob; the element above it is the stick's area
  float clampJoystickValue = 50;  // how far it goes from its rest, each way

  void TouchStart(int finger);
  void TouchEnd2();
  void ResetJoystick() { knob_->SetPosition(rest_); }

  void Start() override;
  void Frame() override;
  void Enabled() override;
  void Disabled() override;

 private:
  using Arrow = bool Hud::*;

  bool IsNear(vec2 pixel) const;
  void Follow(vec2 pixel);
  void Hold(Arrow arrow);  // in place of the one that it held: another thumb may hold the others

  Ref<RectTransform> knob_, area_;
  vec2 rest_{0};
  std::vector<int> fingers_;  // on it; the last one leads
  Arrow held_ = nullptr;

  BOOST_DESCRIBE_CLASS(Fixed_Joystick, (Component),
                       (joystickImage, clampJoystickValue, TouchStart, TouchEnd2, ResetJoystick),
                       (), ())
};
