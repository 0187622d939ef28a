// What the hero does with letters: shared by hero_push, hero_carry, hero_throw and hero_scrambling
// .cpp. What others ask about his hands stands in hero_controller.h.
#pragma once
#include "game/hero/hero_controller.h"

struct HeroController::Hands {
  // ---- push and pull
  static constexpr float pullingSpeed = 2.5f, pushingInGasSpeed = 5;
  static constexpr float pullDistance = 0.65f;  // from him to the near face of what he pulls
  static constexpr float letterHitNormalDistance = 0.8f;
  vec2 letterHitPoint{0};
  bool rightGripDistance = false, leftGripDistance = false;
  bool pullingLetter = false;     // right now
  bool letterConfigured = false;  // the letter is in his grip

  // ---- lift and carry
  bool directLiftStarted = false;       // he lifts as soon as he can, whatever is still held
  Ref<Transform> liftedLetterposition;  // where this letter is carried
  vec3 positionAtStartLift{0};
  float lerpToLetterLiftPosIndex = 0;  // how far it has come, 0 to 1
  float deedTime = 0;                  // since he began to lift, throw or lay down

  // ---- throw and lay down
  static constexpr vec2 throwForce{10, 16}, dropForce{1, 1}, dropForceWithLetterHit{2, 13};
  static constexpr vec2 dropOnDeathForce{0, 6};
  enum class Deed { None, Throw, LayDown };
  Deed wanted = Deed::None;  // asked for while the letter was still on its way up
  bool holdsOn = false;      // the key that took it is still held: once it lies, he pushes it on
  bool laysDown = false;
  bool laysOnTop = false;                  // of the letter before him
  vec2 layPlace{0};                        // of the letter when he lets go of it
  float stepBack = 0, hasSteppedBack = 0;  // so that it doesn't end up in a wall
  bool mLetterThrowCollision = true;       // ground above and before his head
  vec2 mLetterThrowCollisionPosition{0};

  void PlanThrow(const HeroController& hero);
  bool PlanLayDown(const HeroController& hero);  // false: there is no room for it
};
