// Stones that fall crush him. The picture stays where he was.
#include "game/camera/camera_follow.h"
#include "game/environment/danger.h"
#include "game/play/hero.h"

namespace {

void Crush(Hero& hero, Object&) {
  hero.thisRigidBody->velocity = vec2(0);
  CameraFollow::hero = nullptr;
}

const Register<Death> death{{"stone_death",
                             {.animation = "crush_death",
                              .carries = true,
                              .breaksLift = true,
                              .letters = Death::Smash,
                              .also = Crush}}};

}  // namespace
