/*
 * Fall hands the stone over to physics and sets falling_, without which Frame adds no weight and
 * spikes do nothing.
 */
#include "game/machines/destroy_pillar.h"

#include "engine/physics/collider.h"
#include "engine/time/time.h"

COMPONENTS(DestroyPillar);

namespace {
constexpr float kAbyss = -200;   // height, where it is gone
constexpr float kFreeze = 0.1f;  // seconds in a fire
}  // namespace

void DestroyPillar::Fall() {
  Ref<Body> body = object().Get<Body>();
  // Without a body falling_ stays false, so Frame doesn't reach for one.
  if (!body) return;
  object().SetTag("falling_ground");
  body->kinematic = false;
  body->velocity = pushForce;
  body->spin = spin;
  falling_ = true;
}

void DestroyPillar::Frame() {
  if (!falling_) return;
  // Weight grows linearly: with scaleSpeed 2, gravityScale is 1 higher after half a second.
  object().Get<Body>()->gravityScale += scaleSpeed * Time::delta();
  if (transform().position().y < kAbyss) Destroy(object());
}

void DestroyPillar::TriggerEnter(Collider& other) {
  // Fire counts even before the fall, spikes only during it.
  if (other.object().tag() == "fire_death") Run(MakeKinematik());
  if (other.object().tag() != "spikes_death" || !falling_) return;
  if (animator) {
    animator->SetEnabled(true);
    animator->SetBool("destroy", true);
  }
  if (Ref<Collider> shape = object().GetBelow<Collider>()) shape->SetEnabled(false);
}

Routine DestroyPillar::MakeKinematik() {
  co_await Seconds(kFreeze);
  object().Get<Body>()->StandStill();
}

void DestroyPillar::InstantiateStoneParticles() {
  if (Ref<Object> stones = Instantiate(stoneParticles, transform().position(), transform().angle()))
    stones->SetParent(object());
}
