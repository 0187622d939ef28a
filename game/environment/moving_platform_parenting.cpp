/*
 * Each frame it probes downward from points along the foot and hangs the object under the first
 * moving ground hit, by way of Carry. With none hit, GetOff puts it back under the world's spawn
 * parent, or under nothing if there is none. Both paths compare parents first, so a parent that is
 * already right is left alone.
 */
#include "game/environment/moving_platform_parenting.h"

#include "engine/physics/collider.h"
#include "game/foundation/rays.h"
#include "game/play/world.h"

COMPONENTS(MovingPlatformParenting);

namespace {
constexpr float kReach = 3;  // how far below it the ground may lie
}

void MovingPlatformParenting::CheckFloor() {
  Ref<Object> ground = MovingGround();
  if (!ground) GetOff();
  else if (object().parent() != ground) Carry(*ground, object());
}

void MovingPlatformParenting::GetOff() {
  Ref<World> world = World::Instance();
  if (!world) return;  // all of it ends
  Ref<Object> segment = world->spawnParent ? &world->spawnParent->object() : nullptr;
  if (object().parent() != segment) object().SetParent(segment);
}

Ref<Object> MovingPlatformParenting::MovingGround() const {
  vec2 left = rayPositions.at(0)->position(), right = rayPositions.at(1)->position();
  if (right.x < left.x) std::swap(left, right);
  // With inBitweenRays 2, last is 3 and the rays start at 0, 1/3, 2/3 and 1 of the foot.
  int last = inBitweenRays + 1;
  for (int i = 0; i <= last; ++i) {
    vec2 from(Lerp(left.x, right.x, static_cast<float>(i) / static_cast<float>(last)), left.y);
    Ref<Transform> ground = myClasses::Rays::RayHit(vec3(from, 0), vec3(from.x, from.y - 1, 0),
                                                    kReach, World::staticJustGround);
    if (ground && ground->object().tag() == World::movingGroundTag) return &ground->object();
  }
  return nullptr;
}
