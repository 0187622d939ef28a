// Questions about several keys at once, of which an empty slot, Key::None, never counts; and about
// the way in which a stick is pushed.
#pragma once
#include <algorithm>
#include <initializer_list>
#include <string_view>

#include "engine/input/input.h"

using Keys = std::initializer_list<Key>;

inline bool AnyHeld(Keys keys) { return std::any_of(keys.begin(), keys.end(), Input::Held); }
inline bool AnyPressed(Keys keys) { return std::any_of(keys.begin(), keys.end(), Input::Pressed); }
inline bool AnyReleased(Keys keys) {
  return std::any_of(keys.begin(), keys.end(), Input::Released);
}

// "right" is beyond `least` and "left" below its opposite; no other way is one of this axis.
inline bool PointsAside(float value, std::string_view direction, float least) {
  return direction == "right" ? value > least : direction == "left" && value < -least;
}
inline bool PointsUpright(float value, std::string_view direction, float least) {
  return direction == "up" ? value > least : direction == "down" && value < -least;
}
