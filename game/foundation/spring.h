// Something that hangs or stands, and swings back to its place when it was pushed.
//
//   lean_.speed += 10;                                 // a push
//   lean_.Swing(Time::delta(), kStiffness, kDamping);  // each frame
#pragma once
#include <algorithm>

struct Spring {
  float at = 0, speed = 0;

  // The damping takes such a share of its speed, a second. After a longer frame than this it would
  // swing ever more.
  void Swing(float seconds, float stiffness, float damping, float home = 0) {
    constexpr float kLongest = 0.05f;
    seconds = std::min(seconds, kLongest);
    speed += ((home - at) * stiffness - damping * speed) * seconds;
    at += speed * seconds;
  }
};
