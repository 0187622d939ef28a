// How the hero gets on by himself: he runs, stands, jumps, and notices what is before him.
#pragma once
#include "game/environment/particle_spawner.h"  // held by value
#include "game/hero/hero_controller.h"

// ---- hero_motion.cpp: input becomes speed
struct HeroController::Motion {
  HeroController& hero;

  float horizontalInput = 0;      // what he makes of the player's input, -1 to 1: his momentum
  float maxSpeed = 0;             // of what he is doing now
  float shownX = 0, strides = 0;  // where his last pose stood, and how fast he really gets on

  // In the air these two make his speed.
  float horizontalSpeedAtJump = 0, jumpHorizontalSpeed = 0;
  float jumpHorizontalSpeedIndex = 0;  // how well he steers there
  bool standsFirm = false;             // he doesn't slide, though he wants to run
  bool marioJump = false;  // he hops off a monster's head or a ladder, and flies on without a push

  float HorizontalInput();
  void MoveCharacter(float thisHorizontalInput);
  void StepOnGround();
  void StepInAir();
  float HeroMaxSpeed() const;
  void DefineHeroVelocity(float input);
  void SteerJump();
  float JumpHorizontalSpeed();
  void ResetJumpHorizontalSpeedIndex();
  void MoveWithoutInput();
  bool FacingCollisions(float input) const;
  void ChangeFeetPhysics(float input);
  void FlipByKeys();
  void FlipHeroSprite();
  void BreakAllHorizontalSpeeds(float groundBrakeIndex, float airBrakeIndex);
  void BrakeHeroSpeed(float groundBreakSpeed, float airBrakeSpeed);
  void BrakeHorizontalSpeed(float brakeSpeed);
  void CeroOutHorizontalSpeed(float brakeIndex);
  void StopHero();
  void SetAnimatorValues();
};

// ---- hero_ground.cpp: what he stands on; hero_jump.cpp: how he leaves it
struct HeroController::Ground {
  HeroController& hero;

  Ref<Transform> usedGroundCheck;
  bool physicsGrounding = false;  // what the last check found
  bool onLetter = false;          // or on its word
  float grip = 1;                 // friction of his feet, where they hold
  float slips = 0;                // off a shoulder or back onto an edge, units a second
  float physicsGroundingTimer = 0, repositionOnGroundTimer = 0;
  float groundingJumpTimer = 0;    // since he walked off an edge
  double m_LastJumpAddForce = -1;  // real time: no second push within a quarter of a second
  double jumpAsked = -1;           // when it was pressed in the air: he jumps as soon as he lands
  float fall = 0;                  // how fast he came down, before he met what he meets
  bool rises = false;              // onto a taller letter, in this step

  void FindGround();
  bool CanStand() const;
  void PhysicsGrounding();
  bool SidesGrounding() const;
  float ShoulderOf(const Object& ground) const;
  float BackFromEdge() const;
  void RepositionOnGround();
  void GroundingJumpTimer();
  void ResetGroundingJumpTimer();
  void StepOverKerb();  // these three in each physics step
  void SlipByCorner();
  void SpareLetters();
  bool RunUpStair(vec2 feet, vec2 ahead);   // whether one is before him
  void StepUp(float distance, float rise);  // from a letter onto what is so far before him
  void FindLettersToSpare();
  bool Stands() const;
  bool WalksOnLand() const;
  std::vector<Ref<LetterBehaviour>> spared_;  // they stand still while he is above them
  float stood_at_ = 0;                        // so high, before he left the ground
  double was_off_land_ = -1;                  // in the air, or on a letter

  // Ground that moves takes him along.
  void CheckIfGroundMoves();
  bool GroundCarries() const;
  bool HeroInMovingGroundBounds();
  void ResetParenthood();
  void ResetMovingGroundsParenting();
  void LeaveGround();

  bool HasComeDown();
  void Land(const Object& ground);
  void RememberJump();  // each frame
  bool JumpIsAsked() const;
  bool JumpIsOver() const;
  void ResetJump();
  bool GroundOnTop() const;
  Ref<Body> WhatLiesOnTop() const;
  void TakeAlongWhatLiesOnTop(vec2 jumpForce);
  void ShedWhatHangsOver();  // in each physics step
  void PlayJumpSound();

  std::vector<ParticleSpawner> footprints;  // of the left and the right foot
  float mGroundParticelsTimeAliveLeft = 0, mGroundParticelsTimeAliveRight = 0;
  void PrepareFootprints();
  void CountDownFootprints();
  void checkGroundParticels(int foot);  // 0 right, 1 left, 2 both leave a print
  void SpawnGroundParticels(Ref<Object> prints, Ref<Transform> place, float life);
};

// ---- hero_rays.cpp: what stands in his way, on the side that he faces
struct BodyRay {
  vec2 from, direction;
};

struct HeroController::Feelers {
  HeroController& hero;

  bool rightCollision = false, leftCollision = false;
  static constexpr float normalCollisionDistance = 0.6f;
  static constexpr float liftedLetterCollisionDistance = 1.6f;  // he keeps away from walls with it
  float collisionDistance = 0.8f;                               // how far he feels now
  static constexpr float cancelationThrowDistance = 2.5f;       // from a wall that is too near
  bool wallCollisionWide = false, wallCollisionHeadHeight = false;
  vec2 wallCollisionPosition{0}, wallCollisionPositionHeadHeight{0};  // kNoPoint: none
  static constexpr float kNoPoint = -1000;

  void BodyRays();
  static bool TransformIgnoresHit(const std::string& transformTag);
  static RayHit Feel(Layers layers, const BodyRay& ray, float distance);
  static bool BodyHitWithHitPoint(Layers layers, const BodyRay& ray, float distance,
                                  vec2& hitPoint);
  static bool FindWall(const BodyRay& ray, vec2& wallCollisionPosition);
};
