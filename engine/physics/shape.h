// Where a collider is: a box, upright or turned, or a circle. Rays, triggers and bounds go by this.
#pragma once
#include "engine/math.h"

struct Shape {
  vec2 center{0};
  vec2 half{0.5f};  // from the centre to the edges; a circle's radius twice
  vec2 axis{1, 0};  // where its own x points
  bool circle = false;

  Bounds bounds() const {
    vec2 reach = half;
    if (!circle && axis.y != 0)
      reach = {std::abs(axis.x) * half.x + std::abs(axis.y) * half.y,
               std::abs(axis.y) * half.x + std::abs(axis.x) * half.y};
    return {center - reach, center + reach};
  }
  bool Contains(vec2 point) const;
  bool Overlaps(const Shape& other) const;  // touching counts

  // Where the ray `from` + share * `way` enters, if that is not beyond `share`. A ray that starts
  // inside enters at 0, against its way.
  bool Cut(vec2 from, vec2 way, float& share, vec2& normal) const;

  // The same shape in a frame that stands at `origin` with its x along `x`.
  Shape PlacedAt(vec2 origin, vec2 x) const;
};
