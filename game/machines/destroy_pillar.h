// A stone of a pillar ("prologue/pillar") that falls when it is told to. It breaks on spikes and
// freezes in fire.
#pragma once
#include "engine/animation/animator.h"
#include "engine/physics/body.h"
#include "engine/resources/template.h"

class DestroyPillar : public Component {
 public:
  Ref<Animator> animator;
  Loaded<Template> stoneParticles;
  vec2 pushForce{0};     // the velocity with which it begins to fall
  float spin = 0;        // degrees a second
  float scaleSpeed = 0;  // by which its weight grows, a second

  void Fall();
  void InstantiateStoneParticles();  // for its clip

  void Frame() override;
  void TriggerEnter(Collider& other) override;

 private:
  Routine MakeKinematik();

  bool falling_ = false;

  BOOST_DESCRIBE_CLASS(DestroyPillar, (Component),
                       (animator, stoneParticles, pushForce, spin, scaleSpeed, Fall,
                        InstantiateStoneParticles),
                       (), ())
};
