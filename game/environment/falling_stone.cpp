// Stones that fall crush him. The picture stays where he was.
#include "engine/physics/collider.h"
#include "game/camera/camera_follow.h"
#include "game/environment/danger.h"
#include "game/play/hero.h"
#include "game/play/world.h"

namespace {

// Whom it only brushes on its way down stands beside it.
bool IsAboveHim(const Object& stone) {
  if (!World::hero) return false;
  Bounds its = stone.Get<Collider>()->bounds();
  float him = World::hero->transform().position().x;
  return its.min.x <= him && him <= its.max.x;
}

void Crush(Hero& hero, Object&) {
  hero.thisRigidBody->velocity = vec2(0);
  CameraFollow::hero = nullptr;
}

const Register<Death> death{{"stone_death",
                             {.animation = "crush_death",
                              .carries = true,
                              .breaksLift = true,
                              .letters = Death::Smash,
                              .kills = IsAboveHim,
                              .also = Crush}}};

}  // namespace
