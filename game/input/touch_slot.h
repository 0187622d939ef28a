// What one finger has done: where it went down, whether it swiped, and how it was let go.
#pragma once
#include <array>

#include "engine/math.h"

// The unsigned angle between two directions in degrees, 0 when one of them has no length.
float AngleBetween(vec2 a, vec2 b);

class TouchSlot {
 public:
  bool held = false;
  int finger = -1;
  double began = 0;         // real time
  vec2 start{0}, place{0};  // where it went down, and where it is or was let go
  vec2 swipe{0};            // its last one; none if it only touched
  bool cancelled = false;   // it was taken away, not let go

  // ---- for the frame in which it happened
  bool swiped = false, released = false, tapped = false;

  void Begin(int finger, vec2 at);
  void LookForSwipe(float length);  // at least so long; each frame that it is held

 private:
  struct Sample {
    vec2 place;
    double time;
  };
  void Remember();

  std::array<Sample, 10> way_{};  // the latest of it, the oldest first
  int count_ = 0;
};
