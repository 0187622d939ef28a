// The named axes, as content/input.json describes them.
#pragma once
#include "engine/input/deed.h"

class Axes {
 public:
  static void Open();
  static void MovePad(PadAxis axis, float value);
  static void Advance(float seconds);  // of real time
};
