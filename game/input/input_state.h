// What the sources of MyInput share.
#pragma once
#include <string>
#include <string_view>

#include "engine/input/key.h"

class Hud;

// A push of an axis beyond 0.7. It is told in one frame, and the next one only after the axis has
// gone back inside that.
struct AxisPush {
  bool told = false;
  bool InThisFrame(std::string_view axis);

 private:
  bool in_this_frame_ = false;
  int frame_ = -1;    // that this holds for
  float before_ = 0;  // how far the axis was in the one before
};

struct InputState {
  std::string controller;  // whose buttons and axes are asked for
  Key grab = Key::None;    // a button that stands in for the action axis

  std::string_view action_axis = "Action";  // rests at 1, and reads -1 when it is fully pressed
  bool action_down_told = false, action_up_awaited = false;
  bool ActionAxisDown() const;  // in this frame
  bool ActionAxisUp() const;

  AxisPush horizontal, vertical, dpad_x, dpad_y;
  float last_horizontal = 0;
  float time = 0, remove_pressed = 0;  // on the clock that tells a tap
};
inline InputState input_state;  // every MyInput begins with a new one

bool HudArrow(bool Hud::*arrow);  // none is pressed where there is no HUD
