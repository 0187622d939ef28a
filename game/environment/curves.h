// A smooth line through the joints of a rope.
#pragma once
#include <vector>

#include "engine/graphics/line_renderer.h"
#include "engine/object/transform.h"

struct Curves {
  // Writes so many points of the line for each joint that it bends at. It curves from halfway
  // between two joints to halfway between the next two, and on to the very end; a joint that has
  // gone ends it.
  static void DrawCurve(LineRenderer& lineRenderer, const std::vector<Ref<Transform>>& ropeJoints,
                        int curveSamplePoints, float depth);
};
