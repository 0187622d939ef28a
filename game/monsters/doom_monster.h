// The doom: what the word "doom" turns into. Two o's burn in a D, and an M carries it.
//
// It falls in when somebody wakes it, looks for the hero and walks at him. Who jumps before it is
// roared to death, who stands still is eaten, and what it can't see it forgets. Its clips tell it
// when to look and when to walk (doom_events.h), switches in the level what else there is to do
// (doom_reactions.cpp).
#pragma once
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "game/monsters/monster.h"

class HeroController;
class MonsterReactionSwitch;
class Trigger;

class DoomMonster : public Monster {
 public:
  // ---- set by the template
  Ref<Animator> animator;
  Ref<Transform> eyes;                   // from where it looks
  Ref<Transform> cinematicHero;          // where it gets hold of him
  Ref<Transform> screamToDeathPosition;  // where its breath draws him
  Layers lookAtLayerMask;                // all that it can see
  std::vector<Ref<Collider>> triggers;   // that lie before its eyes
  float walkSpeed = 6;

  // ---- how it was placed: see DoomConfiguration
  int doomIndex = 0;              // number 2 lets others come closer
  bool walkAfterLanding = false;  // at once, or after a look around
  bool knockoutHero = false;      // its landing throws him over
  float heroKnockoutReactionTime = 0;
  Ref<Object> triggerObject;  // plays its clip when it lands

  // ---- what others see of it
  int direction = 0;           // -1 left, 1 right, 0 not yet decided
  bool stopWalking = false;    // something holds it
  bool doomIsFalling = false;  // it kills whom it falls on
  bool makeKinematicWhenGrounded = false;
  bool IsKillingHero() const override { return mKillingHero; }
  const char* word() const override { return "doom"; }

  // ---- for who wakes it, makes it, or swallows it
  void Activate();           // it falls in
  void ActivateInstantly();  // it stands there already
  void InstantiationFlip();
  void DefineDirection(const Transform& target);
  void ForceWalk();
  Routine GoToInkularity(float waitTime, float side) override;  // a Lie runs this

  // ---- for its clips
  void ActivateLookAtHero();
  void ActivateWalk();  // the second call counts, unless it goes at once
  void GoToWalk();
  void GoToIdle();
  void HitMuseShield();

  void Create() override;
  void Start() override;
  void Step() override;
  void Frame() override;
  void TriggerEnter(Collider& other) override;
  void Destroyed() override;

 private:
  // ---- one frame
  void CheckDistance(HeroController& hero);
  void FallIn(const Transform& hero);
  void LookForHero(const HeroController& hero);
  void MeetMonster(const Object& other);
  void ShowGait();

  // ---- his deaths
  Routine Roar();
  void ScreamHeroToDeath(HeroController& hero);
  void DestroyHero(HeroController& hero);
  void KillHero(HeroController& hero, const char* deathType, float waitTimeForAudio);

  void Flip(float side) { transform().SetLocalScale(vec3(side, 1, 1)); }
  void StopWalking();
  void StandStill();  // as if it were a part of the ground
  void KeepHeroAway(HeroController& hero, bool near);

  // ---- doom_reactions.cpp
  void KickLetter(Object& letter) const;
  bool Reaches(vec2 letter) const;
  void SwitchDoomReaction(const MonsterReactionSwitch& reaction);
  Routine TurnRound();
  void AttackMuse(const MonsterReactionSwitch& reaction);

  Ref<Body> body_;
  bool doomMonsterActive = false;  // it may kill
  bool doomFallingIn = false, doomTouchedGround = false, lookAtHero = false;
  bool activateInstantly = false;
  bool walk = false;         // it goes on as long as nothing is in its way
  bool attacking = false;    // it has seen him, and nothing has come between
  bool blowStarted = false;  // one roar for each walk
  bool blowing = false;      // the roar that kills
  bool mKillingHero = false;
  bool keeps_hero_away_ = false;
  Running turning_;
  std::string lookAtObjectTag;  // of what it saw last
  Ref<Object> muse;             // that it attacks
  Ref<Trigger> triggerScript;   // the stones above her

  void DoomFallingIn() { doomFallingIn = true; }

  BOOST_DESCRIBE_CLASS(DoomMonster, (Monster),
                       (animator, eyes, cinematicHero, screamToDeathPosition, lookAtLayerMask,
                        triggers, walkSpeed, Activate, ActivateInstantly, InstantiationFlip,
                        ForceWalk),
                       (), (DoomFallingIn))
};
