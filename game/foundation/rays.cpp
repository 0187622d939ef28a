#include "game/foundation/rays.h"

#include "engine/physics/collider.h"

namespace myClasses::Rays {

Ref<Transform> RayHit(vec3 start, vec3 end, float distance, Layers layerMask) {
  ::RayHit hit = CastRay(start, end, distance, layerMask);
  return hit ? &hit.collider->transform() : nullptr;
}

::RayHit GetSecondHit(vec2 start2D, vec2 end2D, float distance, Layers layerMask) {
  std::vector<::RayHit> hits = CastRayAll(start2D, end2D, distance, layerMask);
  for (size_t i = 1; i < hits.size(); ++i)
    if (hits[i].collider->object().tag() != "wc_asset_distance_trigger") return hits[i];
  return {};
}

::RayHit GroundCheck(vec2 bottomPosition, float objectHalfWidth, float hitRadius,
                     Layers groundLayer) {
  for (float share : {-1.0f, -0.5f, 0.0f, 0.5f, 1.0f}) {
    vec2 start = bottomPosition + vec2(share * objectHalfWidth, 0);
    if (::RayHit ground = Physics::Ray(start, {0, -1}, hitRadius, groundLayer)) return ground;
  }
  return {};
}

}  // namespace myClasses::Rays
