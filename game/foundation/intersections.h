// Whether two boxes overlap. Boxes that only touch don't, and neither do two of the same extent.
#pragma once
#include "engine/math.h"

namespace MyObjectManager::MyIntersections {

bool ZindependentIntersection(const Bounds& source, const Bounds& target);
// A rectangle may be turned upside down by a negative height, as one that probes downwards is.
bool RectanglesIntersect(const Rect& rect1, const Rect& rect2);

}  // namespace MyObjectManager::MyIntersections
