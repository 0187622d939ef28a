/*
 * Turns the points into a ribbon for DrawRibbon. Width and colour run from start to end by the
 * number of points passed, not by distance.
 */
#include "engine/graphics/line_renderer.h"

#include "engine/object/object.h"

Bounds LineRenderer::bounds() const {
  Bounds own = BoundsOf(points, std::max(startWidth, endWidth));
  if (inWorld) return own;
  const Pose& pose = transform().pose();
  vec2 center = pose.ToWorld(vec3(own.center(), 0));
  vec2 scale = abs(vec2(pose.scale));
  // Half the diagonal covers the box however the object is turned: 3 by 4 at scale 2 reaches 5.
  vec2 reach(glm::length(own.size()) / 2 * std::max(scale.x, scale.y));
  return {center - reach, center + reach};
}

void LineRenderer::Draw(Batch& batch) {
  ribbon_.clear();
  float last = std::max<float>(points.size() - 1, 1);
  for (const vec3& point : points) {
    float share = ribbon_.size() / last;
    ribbon_.push_back({inWorld ? point : transform().ToWorld(point),
                       Lerp(startWidth, endWidth, share), Lerp(startColor, endColor, share)});
  }
  DrawRibbon(batch, ribbon_, sprite.get(), tiles);
}

COMPONENTS(LineRenderer);
