// The axes that content/input.json names.
#pragma once
#include "engine/input/deed.h"

class NamedAxes {
 public:
  static void Open();
  static void MovePad(PadAxis axis, float value);
  static void Advance(float seconds);  // of real time
};
