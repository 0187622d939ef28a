// Formulas with a name.
#pragma once
#include <cmath>

namespace MyFormulas::MyMath {

// Where the straight line through (x1, y1) and (x2, y2) stands at x, also beyond the two.
inline float MinMaxInterpolation(float x1, float x2, float y1, float y2, float inputValueX) {
  return (inputValueX - x1) * ((y2 - y1) / (x2 - x1)) + y1;
}
inline float HorizontalDistance(float x1, float x2) { return std::abs(x1 - x2); }
// From 0 up to the length and back, again and again.
inline float PingPong(double time, float length) {
  auto there = static_cast<float>(std::fmod(time, 2.0 * length));
  return there < length ? there : 2 * length - there;
}

}  // namespace MyFormulas::MyMath
