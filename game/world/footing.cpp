/*
 * Measures with rays and overlap queries against the physics world whether a place has ground to
 * stand on.
 */
#include "game/world/footing.h"

#include <limits>

#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/environment/danger.h"
#include "game/play/how_he_moves.h"
#include "game/play/world.h"

namespace {
constexpr float kNoticed = 0.6f;  // which he doesn't notice, upwards or downwards
constexpr float kLetter = 1.65f;  // so high is one
}  // namespace

float footing::Reach() { return kLetter + HowHeMoves::Get().jumpHeight + kHero; }

float footing::Below(vec2 place, float deepest) {
  // Triggers are passed over, since they hold nobody up. The first solid hit counts, which relies
  // on hits coming nearest first.
  for (const RayHit& hit : Physics::RayAll(place, {0, -1}, deepest, Layers::Only(World::ground)))
    if (!hit.collider->trigger) return hit.distance;
  return std::numeric_limits<float>::infinity();
}

bool footing::IsAt(vec2 place) {
  // Measured from 0.6 above the place, ground at a distance of up to 1.2 passes: 0.6 higher or
  // lower than the place. Zero means the knee is in the ground, and infinity fails the upper
  // limit.
  vec2 knee = place + vec2(0, kNoticed);
  float below = Below(knee, 2 * kNoticed);
  std::vector<Ref<Collider>> here = Physics::AllAt(knee);
  bool kills = std::any_of(here.begin(), here.end(), [](const Ref<Collider>& thing) {
    const Death* death = Danger::Of(thing->object());
    return death && !death->kills;  // the others don't always
  });
  return !kills && below > 0 && below <= 2 * kNoticed;
}
