// What somebody did, as devices and scripts tell it to Input.
#pragma once
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <string>
#include <variant>

#include "engine/input/input.h"

// Sticks go from -1 to 1, up and right being 1; triggers from 0 to 1.
BOOST_DEFINE_ENUM_CLASS(PadAxis, LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger)
inline constexpr int kPadAxes = 6;

struct KeyDeed {
  Key key;
  bool down;
};
struct TouchDeed {
  int64_t finger;  // as its device calls it
  Touch::Phase phase;
  vec2 position;
};
struct MouseDeed {
  vec2 position;
};
struct WheelDeed {
  float notches;
};
struct AxisDeed {
  PadAxis axis;
  float value;
};
struct PadDeed {
  std::string name;
  bool connected;
};
enum class AppDeed { Pause, Resume, Uncover, Quit };

using Deed = std::variant<KeyDeed, TouchDeed, MouseDeed, WheelDeed, AxisDeed, PadDeed, AppDeed>;
