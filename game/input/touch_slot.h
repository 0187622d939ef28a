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
  double began = 0;  // real time
  // Of the touch, or of its last swipe once there was one.
  vec2 start{0}, end{0}, swipe_start{0};

  // ---- for the frame in which it happened
  bool swiped = false;
  bool released = false;
  bool cancelled = false;  // released by the system, not by the player

  bool jump_blocked = false;  // at its release

  void Begin(int finger, vec2 at);
  void Move(vec2 at, float swipe_length);
  void Release(vec2 at, bool by_system);

 private:
  struct Sample {
    vec2 position;
    double time;
  };
  void Add(vec2 at);
  bool FindSwipe(float length);

  std::array<Sample, 10> samples_;  // the latest of its way, the oldest first
  int count_ = 0;
};
