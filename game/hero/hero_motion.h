// How the hero goes, stands, jumps and meets walls: shared by hero_motion, hero_ground, hero_rays
// and hero_commands .cpp, and read by his hands and his travels.
#pragma once
#include "game/environment/particle_spawner.h"  // held by value
#include "game/hero/hero_controller.h"

struct HeroController::Motion {
  // ---- on the ground
  float horizontalInput = 0;      // what he makes of the player's input, -1 to 1: his momentum
  float maxSpeed = 0;             // of what he is doing now
  vec2 heroVelocity{0};           // as this frame hands it to his body
  float shownX = 0, strides = 0;  // where his last pose stood, and how fast he really gets on

  // ---- in the air: the two terms make his speed
  float horizontalSpeedAtJump = 0, jumpHorizontalSpeed = 0;
  static constexpr float normalJumpHorizontalSpeedIndex = 80;
  float jumpHorizontalSpeedIndex = normalJumpHorizontalSpeedIndex;  // how well he steers there
  double m_LastJumpAddForce = 0;  // real time: no second push within a quarter of a second
  double jumpAsked = -1;          // when it was pressed in the air: he jumps as soon as he lands
  bool marioJump = false;  // he hops off a monster's head or a ladder, and flies on without a push

  // ---- the ground
  bool physicsGrounding = false;  // what the last check found
  float physicsGroundingTimer = 0, repositionOnGroundTimer = 0;
  float groundingJumpTimer = 0;             // since he walked off an edge
  std::vector<ParticleSpawner> footprints;  // of the left and the right foot
  float mGroundParticelsTimeAliveLeft = 0, mGroundParticelsTimeAliveRight = 0;

  // ---- what stands in his way, on the side that he faces
  bool rightCollision = false, leftCollision = false;
  static constexpr float normalCollisionDistance = 0.6f, liftedLetterCollisionDistance = 1.6f;
  float collisionDistance = 0.8f;  // how far he feels
  static constexpr float cancelationThrowDistance = 2.5f;
  bool wallCollisionWide = false, wallCollisionHeadHeight = false;
  vec2 wallCollisionPosition{0}, wallCollisionPositionHeadHeight{0};  // kNoPoint: none
  static constexpr float kNoPoint = -1000;

  // ---- commands
  bool forceMaxSpeed = false;
  bool movementWithoutInput = false;
  float movementWithoutInputSpeed = 0, movementWithoutInputAcceleration = 0;
};
