// Between the scene's numbers and those of the physics library.
#pragma once
#include <box2d/b2_math.h>

#include "engine/math.h"

// What differs by less is the same place: otherwise rounding would keep everything awake.
constexpr float kSamePlace = 0.0001f, kSameAngle = 0.01f;

inline b2Vec2 To(vec2 v) { return {v.x, v.y}; }
inline vec2 From(b2Vec2 v) { return {v.x, v.y}; }

inline bool Same(vec2 a, vec2 b) {
  return std::abs(a.x - b.x) <= kSamePlace && std::abs(a.y - b.y) <= kSamePlace;
}
inline bool Finite(vec2 v) { return IsNumber(v.x) && IsNumber(v.y); }

// The turn from one angle to another, by the shorter way.
inline float Turn(float from, float to) { return std::remainder(to - from, 360.0f); }
