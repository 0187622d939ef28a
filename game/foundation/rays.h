// The rays by which heroes, letters and monsters find ground, walls and each other. Developers see
// them (debug_lines.h). They pass through `except`.
#pragma once
#include <array>
#include <vector>

#include "engine/object/object.h"
#include "engine/physics/physics.h"

namespace myClasses::Rays {

// Of the end point only the direction counts: the ray is as long as the distance.
::RayHit CastRay(vec2 start2D, vec2 end2D, float distance, Layers layerMask,
                 const Object* except = nullptr);
std::vector<::RayHit> CastRayAll(vec2 start2D, vec2 end2D, float distance, Layers layerMask);

// What the ray meets first, or none.
Ref<Transform> RayHit(vec3 start, vec3 end, float distance, Layers layerMask,
                      const Object* except = nullptr);

vec2 RayHitPoint(vec3 start, vec3 end, float distance, Layers layerMask);  // or (0, 0)

// What it meets behind the first thing, whatever that was, not counting the range of a word.
::RayHit GetSecondHit(vec2 start2D, vec2 end2D, float distance, Layers layerMask);

// The ground under something so wide, found by five rays down from its bottom, the left one first.
::RayHit GroundCheck(vec2 bottomPosition, float objectHalfWidth, float hitRadius,
                     Layers groundLayer, const Object* except = nullptr);
std::array<vec2, 5> GroundRaysPosition(vec2 bottomPosition, float objectHalfWidth);
void DebugGroundRays(vec2 position, float hitRadius);  // one of them, which found nothing

}  // namespace myClasses::Rays
