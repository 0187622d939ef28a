// The hate: what the word "hate" turns into. Crossed out so often that it got up.
//
// It runs at the hero, through all letters that are in its way, and stays right below him where it
// can't get up. It leaps at whoever hangs too low, throws him off its back, and crosses him out
// when it gets him. Golden light drives it back; a stone flattens it.
#pragma once
#include <optional>

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "game/monsters/arena.h"
#include "game/monsters/monster.h"
#include "game/play/hold.h"  // its clips ask

class Audio;
class Hero;
class HeroController;
class LetterBehaviour;
class Lever;
struct HowHeDies;

class HateMonster : public Monster, public EndFightMonsterInterface {
 public:
  // ---- set by the template
  Ref<Transform> animationHero;  // where it holds whom it crosses out

  // ---- for who wakes it, makes it, or swallows it
  void Activate();
  void Hear(vec2 place, bool lasts = true);  // it waits for him there, until it can reach him
  void LoseInterest();                       // in what doesn't last
  bool activate = false;
  const char* word() const override { return "hate"; }
  float lightness() const override { return 1.1f; }
  bool IsKillingHero() const override { return mKillingHero || lerpHeroToKillPosition; }
  Routine GoToInkularity(float waitTime, float side) override;

  // ---- for what touches it, by way of hate_triggers.cpp
  void Bump();  // the hero is on its head
  void StepOnHero() { hateState = steppedOnHero; }
  void RippHerosHead(HeroController& hero);
  void Crush();  // a stone has hit it
  bool rippingHerosHead = false;
  bool IsGrounded() const { return hateIsGrounded; }

  // ---- for its clips; the rest of what they tell it is in hate_events.cpp
  void StopHate(float brakeSpeed);
  void ContinueMoving() { smoothStop = rippingHerosHead && smoothStop; }
  void Jump();
  float movingSpeed = 0;
  bool repellgroundTouch = true;  // gold can't throw it back then
  void ResetJumpOnTrigger();
  void ResetOneTimeAnimation();  // whatever clip it shows, it may go on
  void StartHateMusic();
  void StopHateMusic();

  // ---- for the boss fight
  void OnSpawned(Arena& fight) override;
  void OnTeleporting() override;
  void GoToTeleporter(Transform& target) override { teleporter_ = &target; }
  bool teleporting = false;

  void Create() override;
  void Start() override;
  void Step() override;
  void Frame() override;
  void Destroyed() override { LetGoOfHero(); }  // a good word may end it in the last fight
  void Check(Proof& proof) override;

 private:
  enum HateStates {
    walk,
    goldReached,
    steppedOnHero,
    raging,
    searching,
    idle,
    falling,
    headBump,
    agroRage
  };

  // ---- one frame
  void DrawHero();
  void Repell();
  void LookAhead();
  void FindState();
  void Act();
  void Walk();
  float Haste() const;
  void SpeedDirection(float direction);
  bool CanReach(const Ref<Hero>& hero) const;
  void Search();
  void KillAbove();

  void GoToState(HateStates state, bool force = false);
  void Enter(HateStates state);
  void Show(const char* clip);
  void Rage(LetterBehaviour& letter);
  Routine Agro();
  Routine Drown();
  void Flip(float direction);
  void LetGoOfHero();
  void KillHero(HeroController& hero, const HowHeDies& death);
  float forward() const { return -transform().local_scale().x; }  // it was drawn looking left

  Ref<Body> body_;
  Ref<Animator> animator_;
  Ref<Audio> audio_;

  HateStates hateState = walk;
  bool hateIsGrounded = false, smoothStop = false;
  float acceleration = 0, mDirection = 1;
  std::optional<vec2> heard_;     // the place that it waits at,
  bool heard_lasts_ = false;      // also when he has gone on
  Hold mOneTimeAnimationRunning;  // a clip that has to end first
  bool mKillAbove = false;        // its leap reaches whoever hangs there
  bool mKillingHero = false;

  // ---- what is ahead
  Ref<Collider> ahead_;
  Ref<Transform> goldenSonarTransform;  // the light that it met last
  bool rage_ahead_ = false;             // something that it hates

  // ---- golden light
  bool repelling = false;
  float cancelRepellTimer = 0;

  // ---- the hero whom it has caught
  bool lerpHeroToKillPosition = false, hateCrushed = false;
  vec3 heroLerpStartPosition{0};
  float lerpIndex = 0;

  bool inkularity = false;
  Running agroRoutine;
  Ref<Transform> teleporter_;

  BOOST_DESCRIBE_CLASS(HateMonster, (Monster),
                       (animationHero, Activate, StopHate, ContinueMoving, StopHateMusic), (), ())
};
