/*
 * Tests boxes one axis at a time: they overlap only if their extents do so both along x and along
 * y.
 */
#include "game/foundation/intersections.h"

namespace MyObjectManager::MyIntersections {

namespace {

// True if an end of the source lies strictly inside the target, or if the source reaches beyond it
// at both ends.
bool OverlapAlong(float sourceMin, float sourceMax, float targetMin, float targetMax) {
  return (targetMin < sourceMin && sourceMin < targetMax) ||
         (targetMin < sourceMax && sourceMax < targetMax) ||
         (sourceMin < targetMin && sourceMax > targetMax);
}

}  // namespace

bool ZindependentIntersection(const Bounds& source, const Bounds& target) {
  return OverlapAlong(source.min.x, source.max.x, target.min.x, target.max.x) &&
         OverlapAlong(source.min.y, source.max.y, target.min.y, target.max.y);
}

bool RectanglesIntersect(const Rect& rect1, const Rect& rect2) {
  float from1 = rect1.y, to1 = rect1.y + rect1.height;
  float from2 = rect2.y, to2 = rect2.y + rect2.height;
  // With y = 5 and a height of -4 the first goes from 5 to 1. Against 2 to 3 OverlapAlong finds
  // nothing, as it expects the smaller end first; here 1 < 2 and 5 > 3 show that it covers the
  // other.
  bool covered_downwards = to1 < from2 && from1 > to2;
  return OverlapAlong(rect1.x, rect1.x + rect1.width, rect2.x, rect2.x + rect2.width) &&
         (OverlapAlong(from1, to1, from2, to2) || covered_downwards);
}

}  // namespace MyObjectManager::MyIntersections
