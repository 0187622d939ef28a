/*
 * Tests boxes and circles for points, overlaps and rays, and places them in other frames. Points
 * and directions are turned into a box's own frame, where its sides are upright, and a normal is
 * turned back. This holds only while axis has length 1, as Into and OutOf undo each other only
 * then.
 */
#include "engine/physics/shape.h"

#include <glm/geometric.hpp>

namespace {

// Between the plane's own frame and one whose x points along `axis`.
vec2 Into(vec2 axis, vec2 v) { return {axis.x * v.x + axis.y * v.y, axis.x * v.y - axis.y * v.x}; }
vec2 OutOf(vec2 axis, vec2 v) { return {axis.x * v.x - axis.y * v.y, axis.y * v.x + axis.x * v.y}; }

bool BoxMeetsCircle(const Shape& box, const Shape& circle) {
  vec2 center = Into(box.axis, circle.center - box.center);
  // From the box's nearest point to the circle's centre; zero when that lies inside. With half (2,
  // 1) and centre (3, 0) it is (1, 0), so a radius of 1 just touches.
  vec2 gap = center - glm::clamp(center, -box.half, box.half);
  return glm::dot(gap, gap) <= circle.half.x * circle.half.x;
}

// Whether the other box reaches into the first one's extent along both of the first one's axes.
bool BoxesMeetAlong(const Shape& first, const Shape& other) {
  vec2 apart = glm::abs(Into(first.axis, other.center - first.center));
  vec2 turned = glm::abs(Into(first.axis, other.axis));
  vec2 reach = {turned.x * other.half.x + turned.y * other.half.y,
                turned.y * other.half.x + turned.x * other.half.y};
  return apart.x <= first.half.x + reach.x && apart.y <= first.half.y + reach.y;
}

}  // namespace

bool Shape::Contains(vec2 point) const {
  vec2 d = point - center;
  if (circle) return glm::dot(d, d) <= half.x * half.x;
  d = glm::abs(Into(axis, d));
  return d.x <= half.x && d.y <= half.y;
}

bool Shape::Overlaps(const Shape& other) const {
  if (circle && other.circle) {
    vec2 d = other.center - center;
    float reach = half.x + other.half.x;
    return glm::dot(d, d) <= reach * reach;
  }
  if (circle) return BoxMeetsCircle(other, *this);
  if (other.circle) return BoxMeetsCircle(*this, other);
  // Boxes are apart if a gap shows along an axis of either. When both lie along the plane's axes,
  // the second test would repeat the first.
  return BoxesMeetAlong(*this, other) &&
         ((axis.y == 0 && other.axis.y == 0) || BoxesMeetAlong(other, *this));
}

bool Shape::Cut(vec2 from, vec2 way, float& share, vec2& normal) const {
  vec2 start = from - center;
  float enters = 0;
  vec2 side{0};
  if (circle) {
    float outside = glm::dot(start, start) - half.x * half.x;
    if (outside > 0) {
      float a = glm::dot(way, way), b = glm::dot(start, way), root = b * b - a * outside;
      // Either the ray doesn't approach the centre, or its line passes beside the circle.
      // Otherwise, start (-5, 0), way (10, 0) and radius 1 give a root of 100 and enter at (50 -
      // 10) / 100 = 0.4.
      if (b >= 0 || root < 0) return false;
      enters = (-b - std::sqrt(root)) / a;
      side = (start + enters * way) / half.x;
    }
  } else {
    start = Into(axis, start);
    vec2 along = Into(axis, way);
    float leaves = share;
    for (int i = 0; i < 2; ++i) {
      if (along[i] == 0) {
        if (std::abs(start[i]) > half[i]) return false;
        continue;
      }
      float toward = along[i] > 0 ? 1.0f : -1.0f;
      // The ray is inside the box from the last side entered to the first one left. With half 1,
      // start -5 and way 10, that is from 0.4 to 0.6.
      float in = (-toward * half[i] - start[i]) / along[i];
      if (in > enters) {
        enters = in;
        side = vec2(0);
        side[i] = -toward;
      }
      leaves = std::min(leaves, (toward * half[i] - start[i]) / along[i]);
    }
    if (enters > leaves) return false;
    side = OutOf(axis, side);
  }
  if (enters > share) return false;
  share = enters;
  // No side was crossed when the ray starts inside; way must not be zero then.
  normal = side == vec2(0) ? -glm::normalize(way) : side;
  return true;
}

Shape Shape::PlacedAt(vec2 origin, vec2 x) const {
  return {origin + OutOf(x, center), half, OutOf(x, axis), circle};
}
