// What the hero does with letters: hero_push, hero_carry and hero_throw .cpp.
#pragma once
#include <optional>

#include "game/hero/hero_controller.h"

struct BodyRay;

struct HeroController::Hands {
  HeroController& hero;

  // ---- one deed at a time: poses, reach and buttons follow from it
  void Begin(Deed next);
  void Stop();               // he still carries what he carries
  void LetGo();              // of what he leans on
  Deed wanted = Deed::None;  // he lifts, throws or lays down as soon as he can
  float deedTime = 0;        // since it began
  void HandsInput();         // each frame in which he is free
  void SetActionKeyActive(bool value);
  bool actionKeyActive = true;  // it may start a push

  // ---- what he reaches
  static constexpr float letterHitPushDistance = 1.2f;  // so far away he takes hold of a letter
  float letterHitDistance() const;                      // and so near he then steps up to it
  vec2 letterHitPoint{0};
  bool CheckLetterHits(const BodyRay& ray);  // he stands beside one
  bool IsBesideLetter() const { return hero.rightLetterHit || hero.leftLetterHit; }
  RayHit FindFallenLetter(const BodyRay& ray, float hitDistance);
  RayHit FindLastHeld(const BodyRay& ray, float distance);
  void ShowWhetherHeCanAct();
  void GripLetter(const RayHit& hit);  // what a ray towards letters found
  void Tug();  // at what he reaches: it gives a little, even if he lets go at once
  void LetGoOfLetter();
  void ClearTouchedLetter();
  Ref<Transform> lastHeld;  // the letter that he last let go of
  void TurnToWhatLiesBehind();

  // ---- push and pull
  static constexpr float pullDistance = 0.65f;  // from him to the near face of what he pulls
  bool pullingLetter() const { return hero.animator->GetBool("pulling"); }
  void PushLetterBeside(LetterBehaviour& letter);
  void BrakeWord(const LetterBehaviour& letter, float speed);
  void Release(LetterBehaviour& letter);
  void PassHeroVelocityToLetter(LetterBehaviour& letter);
  bool LastLetterHitsWall(int rowIndex) const;
  void AllowPullLetter();  // each frame: pulls, or doesn't
  void Pull(LetterBehaviour& letter);
  bool PullsOverEdge(float way) const;  // there he stops
  void PullingBools(bool pulling);
  void ForceLetterOverEdge(LetterBehaviour& letter);
  void ConfigureLetter(Ref<Transform> letter, float mass, float linearDrag, float gravityScale,
                       float angularDrag, bool fixedAngle);
  void GiveLetterItsValues(LetterBehaviour& letter);
  void FixedAngle(bool condition);
  void LerpPushGasPushIndexSwitch();

  // ---- lift and carry
  Ref<Transform> liftedLetterposition;  // where this letter is carried
  vec3 positionAtStartLift{0};
  static bool LiftIsAsked();
  void LiftIfPossible();  // the letter in his grip
  bool LetterCanBeLifted() const;
  void LiftLetter();
  void CarryLetter();  // each frame, whatever becomes of him
  float ducks = 0;     // so much lower he holds it, below a ceiling,
  float leans = 0;     // and so much further to the left, beside a wall
  float DepthInCeiling(vec2 place) const;
  float DepthInWall(vec2 place) const;
  bool HoldsLetter() const;
  Ref<LetterBehaviour> BodyInHands() const;

  // ---- let go, throw and lay down; forces are units a second, ahead and up
  static constexpr vec2 dropForce{1, 1};
  static constexpr vec2 dropForceWithLetterHit{2, 13};  // onto the letter before him
  static constexpr vec2 dropOnDeathForce{0, 6};
  bool holdsOn = false;  // the key that took it is still held: once it lies, he pushes it on
  struct Goal {
    vec2 place{0};         // of the letter when he lets go of it
    float stepBack = 0;    // so that it doesn't end up in a wall
    bool onTop = false;    // of the letter before him
    bool pastHim = false;  // into a gap that has no room for both
  };
  Goal goal;
  float hasSteppedBack = 0;
  bool letsGo = false;                // as soon as he has
  bool mLetterThrowCollision = true;  // ground above and before his head
  vec2 mLetterThrowCollisionPosition{0};
  void CheckLetterThrow(const BodyRay& ray);  // each physics step
  void ThrowIfAsked();                        // each frame in which he is free
  void PlanThrow();
  void TurnToGap() const;
  std::optional<Goal> PlanLayDown() const;  // none: there is no room for it
  float RoomBehind(float distance) const;
  static float IntoGap(vec2 place, float half);
  void LerpOutOfWall();             // each frame of a throw
  void ReleaseLetter(bool thrown);  // in the moment of the clip: thrown, or laid down
  void ThrowLetter(vec2 throwForce, bool facingForces);
  void DropLetterWithForce();
  void LoseLetter(vec2 force);
  void KeepLetterOutOfGround();
  bool LetterOnTopHit() const;           // a letter stands at the height of his head
  void ActivateLiftedLetterColliders();  // what he carries bumps into things
  static void ShowHands(bool carry);
  void ResetThrowAnimation();
};
