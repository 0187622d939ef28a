// Vectors, colours and the few formulas that everything here leans on.
#pragma once
#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

using glm::quat;
using glm::vec2;
using glm::vec3;

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  friend bool operator==(const Color&, const Color&) = default;
};
inline Color operator*(const Color& x, const Color& y) {
  return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a};
}

// A rectangle by its lower left corner; negative sizes are kept as they are.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  bool Contains(vec2 p) const {
    return p.x >= x && p.x <= x + width && p.y >= y && p.y <= y + height;
  }
  friend bool operator==(const Rect&, const Rect&) = default;
};

// An upright box in the world, edges included.
struct Bounds {
  vec2 min{0}, max{0};

  // Holds nothing yet; it grows by what it is made to include.
  static Bounds Empty() { return {vec2(INFINITY), vec2(-INFINITY)}; }
  void Include(vec2 p) {
    min = glm::min(min, p);
    max = glm::max(max, p);
  }
  vec2 center() const { return (min + max) * 0.5f; }
  vec2 size() const { return max - min; }
  bool Contains(vec2 p) const {
    return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y;
  }
  bool Overlaps(const Bounds& o) const {
    return min.x <= o.max.x && max.x >= o.min.x && min.y <= o.max.y && max.y >= o.min.y;
  }
};

// The play compares against the ends of a blend, so these return exactly the end.
inline float Clamp01(float t) { return t > 0 ? (t < 1 ? t : 1) : 0; }
inline float Lerp(float a, float b, float t) {
  t = Clamp01(t);
  return t == 1 ? b : a + (b - a) * t;
}
template <class V>
V Lerp(const V& a, const V& b, float t) {
  t = Clamp01(t);
  return t == 1 ? b : a + (b - a) * t;
}
inline Color Lerp(const Color& a, const Color& b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}
// Whether one can reckon with it: not after a division by nothing, nor once its square is infinite.
inline bool IsNumber(float number) { return std::abs(number) < 1e18f; }
inline int Round(float number) { return static_cast<int>(std::lround(number)); }
inline float MoveTowards(float from, float to, float most) {
  return std::abs(to - from) <= most ? to : from + (to > from ? most : -most);
}

// Folds an angle into [0, 360).
inline float FoldDegrees(float degrees) {
  float folded = std::fmod(degrees, 360.0f);
  if (folded < 0) folded += 360.0f;
  return folded >= 360.0f ? 0.0f : folded;
}
inline float Radians(float degrees) { return degrees * 0.017453292519943295f; }
inline float Degrees(float radians) { return radians * 57.29577951308232f; }

inline vec2 Rotate(vec2 v, float degrees) {
  if (degrees == 0) return v;
  float c = std::cos(Radians(degrees)), s = std::sin(Radians(degrees));
  return {c * v.x - s * v.y, s * v.x + c * v.y};
}
