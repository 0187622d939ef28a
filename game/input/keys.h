// Questions about several keys at once. An empty slot, Key::None, never counts.
#pragma once
#include <algorithm>
#include <initializer_list>

#include "engine/input/input.h"

using Keys = std::initializer_list<Key>;

inline bool AnyHeld(Keys keys) { return std::any_of(keys.begin(), keys.end(), Input::Held); }
inline bool AnyPressed(Keys keys) { return std::any_of(keys.begin(), keys.end(), Input::Pressed); }
inline bool AnyReleased(Keys keys) {
  return std::any_of(keys.begin(), keys.end(), Input::Released);
}
