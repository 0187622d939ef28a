#include "game/monsters/lie.h"

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"

COMPONENTS(Lie);

namespace {
constexpr float kBuildUp = 3.3f;  // seconds
}

void Lie::GoToBuildUp() {
  object().GetBelow<Animator>()->SetBool("buildUp", true);
  CallIn(kBuildUp, "ResetBuildUp");
}
void Lie::ResetBuildUp() { object().GetBelow<Animator>()->SetBool("buildUp", false); }

Routine Lie::EnableAllColliders(bool condition, float waitTime, bool rigidBodyIsKinematik) {
  co_await Seconds(waitTime);
  if (!condition || lieDied) co_return;
  enableColliders = true;
  if (rigidBodyIsKinematik) MakeKinematic();
  else object().Get<Body>()->kinematic = false;
}

void Lie::MakeKinematic() {
  Body& body = *object().Get<Body>();
  body.kinematic = true;
  body.velocity = vec2(0);
  body.spin = 0;
}

void Lie::Step() {
  if (enableColliders == colliders_on_) return;
  colliders_on_ = enableColliders;
  for (const Ref<Collider>& collider : object().GetAllBelow<Collider>())
    collider->SetEnabled(enableColliders);
}
