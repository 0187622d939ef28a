// The sources of chance. A run with the same seed and the same input repeats itself.
#pragma once
#include <cstdint>

#include "engine/math.h"

template <class Purpose>
class Chance {
 public:
  static void Seed(uint64_t seed) { state_ = seed; }

  // A whole number from `from` up to, but never, `to`; with nothing in between it is `from`.
  static int Int(int from, int to) {
    int64_t span = int64_t{to} - from;
    int64_t offset = static_cast<int64_t>((Bits() * static_cast<uint64_t>(std::abs(span))) >> 32);
    return static_cast<int>(from + (span < 0 ? -offset : offset));
  }
  // A real number between the two, either of which may come.
  static float Real(float from, float to) {
    return Lerp(from, to, static_cast<float>(Bits() >> 8) / 0xffffff);
  }
  static vec3 InSphere() {  // a point at most 1 away from the origin, all of them equally likely
    vec3 point;
    do point = {Real(-1, 1), Real(-1, 1), Real(-1, 1)};
    while (glm::dot(point, point) > 1);
    return point;
  }

 private:
  static uint64_t Bits() {  // 32 of them
    uint64_t mixed = state_ += 0x9e3779b97f4a7c15;
    mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
    return mixed >> 32;
  }
  static inline uint64_t state_ = 1;
};

// For whatever can touch the play.
class Random : public Chance<Random> {};

// For what is only seen and heard: one raindrop more must not change how a stone falls.
class Whim : public Chance<Whim> {};
