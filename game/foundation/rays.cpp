/*
 * Casts rays through the physics and shows developers lines for them. CastRay and CastRayAll turn
 * two points into a direction, and the functions after them reduce the hits to a transform, a
 * point or one hit. GroundCheck asks the physics itself, straight down from five starts. No state
 * is kept here between calls.
 */
#include "game/foundation/rays.h"

#include "game/foundation/debug_lines.h"

namespace myClasses::Rays {

namespace {
constexpr Color kCast{0, 1, 0, 1}, kHit{1, 0, 0, 1}, kMissed{1, 1, 1, 1};

// Equal points give no direction, and normalizing a zero vector yields no usable numbers, so
// nothing is drawn then.
void DebugRay(vec2 start, vec2 end, float distance) {
  if (start != end) DebugLines::Show(start, start + glm::normalize(end - start) * distance, kCast);
}
}  // namespace

::RayHit CastRay(vec2 start2D, vec2 end2D, float distance, Layers layerMask, const Object* except) {
  DebugRay(start2D, end2D, distance);
  return Physics::Ray(start2D, end2D - start2D, distance, layerMask, except);
}

std::vector<::RayHit> CastRayAll(vec2 start2D, vec2 end2D, float distance, Layers layerMask) {
  DebugRay(start2D, end2D, distance);
  return Physics::RayAll(start2D, end2D - start2D, distance, layerMask);
}

Ref<Transform> RayHit(vec3 start, vec3 end, float distance, Layers layerMask,
                      const Object* except) {
  ::RayHit hit = CastRay(start, end, distance, layerMask, except);
  if (hit) DebugLines::Show(start, hit.point, kHit);
  return hit ? &hit.collider->transform() : nullptr;
}

vec2 RayHitPoint(vec3 start, vec3 end, float distance, Layers layerMask) {
  ::RayHit hit = CastRay(start, end, distance, layerMask);
  return hit ? hit.point : vec2(0);
}

::RayHit GetSecondHit(vec2 start2D, vec2 end2D, float distance, Layers layerMask) {
  std::vector<::RayHit> hits = CastRayAll(start2D, end2D, distance, layerMask);
  for (size_t i = 1; i < hits.size(); ++i)
    if (hits[i].collider->object().tag() != "wc_asset_distance_trigger") return hits[i];
  return {};
}

std::array<vec2, 5> GroundRaysPosition(vec2 bottomPosition, float objectHalfWidth) {
  std::array<vec2, 5> starts;
  // The factors are -1, -0.5, 0, 0.5 and 1: a bottom at x = 10 with a half width of 2 gives starts
  // at 8, 9, 10, 11 and 12.
  for (int i = 0; i < 5; ++i)
    starts[i] = bottomPosition + vec2(static_cast<float>(i - 2) / 2 * objectHalfWidth, 0);
  return starts;
}

void DebugGroundRays(vec2 position, float hitRadius) {
  DebugLines::Show(position, position - vec2(0, hitRadius), kMissed);
}

::RayHit GroundCheck(vec2 bottomPosition, float objectHalfWidth, float hitRadius,
                     Layers groundLayer, const Object* except) {
  // The first ray from the left that hits decides, even if a later one would meet nearer ground.
  // Only the misses before it are drawn.
  for (vec2 start : GroundRaysPosition(bottomPosition, objectHalfWidth)) {
    if (::RayHit ground = Physics::Ray(start, {0, -1}, hitRadius, groundLayer, except))
      return ground;
    DebugGroundRays(start, hitRadius);
  }
  return {};
}

}  // namespace myClasses::Rays
