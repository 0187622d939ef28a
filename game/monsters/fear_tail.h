// The fear's tail, that ends in a nib. It belongs to a fear on the ground, or hangs from the
// ceiling by itself, as a Question.
//
// It hovers until he comes too near. Then it draws back, and strikes where he is by then. The first
// sting poisons him, the second kills. Whatever is in golden light it leaves alone; if it strikes
// into it, it burns, and hangs limp for a while. Of those that hang side by side only one strikes
// at a time.
#pragma once
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"

class Audio;
class Fear;
class HeroController;

// The line on which a tail hangs: from a to d, drawn towards b and c on its way.
vec2 Bezier(vec2 a, vec2 b, vec2 c, vec2 d, float t);

class FearTail : public Component {
 public:
  enum StingState {
    BUILDUP,  // it grows
    IDLE,
    PREPARE_ATTACK,
    ATTACK,
    INTOXICATE_HERO,
    RETURN_TO_IDLE,  // and rests there
    KILLING_HERO,
    KILLING_COMPLETE,
    GOLDENLIGHT_HIT,
    GOLDENLIGHT_EXPELLED,  // limp
    INKULARITY             // a Lie swallows it
  };

  // ---- set by the template
  bool tailFromCeiling = false;
  Ref<Fear> fear;                       // none: it hangs by itself
  Ref<Transform> root;                  // it grows along this one's y axis
  Ref<Transform> fearSting;             // the nib, held by its back
  std::vector<Ref<Transform>> joints;   // from the root to the nib; a Question has none
  Ref<Collider> dangerZone, deathZone;  // where it strikes, and where it doesn't wait
  // Where its nib goes. Those that are missing are the idle one.
  Ref<Transform> idleNeedlePosition, buildupNeedlePosition, prepareAttackNeedlePosition,
      killingHeroNeedlePosition, goldenlightHitNeedlePosition, goldenLightExpelledNeedlePosition,
      returnToIdleNeedlePosition, inkularityNeedlePosition;
  // In these it is its turn, and those beside it wait.
  std::vector<StingState> attackingStates{ATTACK, INTOXICATE_HERO, KILLING_HERO};
  float length = 7;
  float attackSpeed = 8;                     // ways a second, each second
  float period = 2, amplitude = 0.25f;       // of its wave; as they were each time that it rests
  float mRadius = 0.5f, mTimeFactor = 2.5f;  // of the circles in which its nib hovers
  bool stingTurnsTowardsHero = true;
  bool isCinematic = false;  // it never stands still, though nobody sees it
  // Seconds that it rests:
  float initialTimeout = 1.2f, afterAttackTimeout = 3, afterGoldenSonarHitTimeout = 3;
  float prepareAttackTimeout = 1.5f;  // seconds: then it strikes, though its clip hasn't said so

  // ---- for its body, and for whoever swallows it
  StingState stingState() const { return state_; }
  void GoTo(StingState state);
  void Rest(float seconds) { rests_ = seconds; }
  void StrikeAt(Transform& prey);  // whom it can only miss

  // ---- for clips
  void StartAttack() { GoTo(ATTACK); }
  void StopTimeoutCounter() { Rest(0); }
  void DisconnectHero();  // whom it has killed falls off it
  void EmitGoldenLightSparks() const;

  bool hasBuildup = false;
  bool inkularityStarted = false;

  void Start() override;
  void Step() override;
  void Frame() override;
  void Destroyed() override;
  void Check(Proof& proof) override;

 private:
  bool IsSeen() const;

  // ---- one step: fear_tail.cpp
  void MoveSting();
  void ActOnState(HeroController& hero);
  vec2 Target() const;
  vec2 Needle() const;  // from the back of the nib to its tip
  bool IsNear(const Ref<Collider>& zone, const HeroController& hero) const;
  bool StingTouchesGoldenLight() const;
  void GoToRest();
  void Prepare();
  void Sting(HeroController& hero);  // the first time it poisons him, the second time it kills
  void KnockOut(HeroController& hero);
  void RecoverHero();
  void SpareHero();
  void KillHero(HeroController& hero);

  // ---- those that hang beside it
  std::vector<Ref<FearTail>> Neighbors() const;
  bool AnotherAttacks() const;
  void SendNeighborsToRest() const;

  // ---- how it hangs: fear_tail_shape.cpp
  void BuildAndAnimateTail();
  float Wave(float part) const;
  vec2 Aim() const;
  void LookAt(vec2 place);

  StingState state_ = RETURN_TO_IDLE;
  float so_for_ = 0;  // seconds in this state
  float rests_ = 0;   // seconds that are left
  float initialPeriod = 0, initialAmplitude = 0;
  bool heroIsKnockedOut = false;
  Ref<Transform> prey_;  // none: it's him that it strikes at
  Ref<Audio> audio_;

  // ---- the way of its nib
  vec2 from_{0};
  float speed_ = 0, way_ = 1;
  bool arrived_ = false;
  float hover_ = 0;

  BOOST_DESCRIBE_NESTED_ENUM(StingState, BUILDUP, IDLE, PREPARE_ATTACK, ATTACK, INTOXICATE_HERO,
                             RETURN_TO_IDLE, KILLING_HERO, KILLING_COMPLETE, GOLDENLIGHT_HIT,
                             GOLDENLIGHT_EXPELLED, INKULARITY)
  BOOST_DESCRIBE_CLASS(FearTail, (Component),
                       (tailFromCeiling, fear, root, fearSting, joints, dangerZone, deathZone,
                        idleNeedlePosition, buildupNeedlePosition, prepareAttackNeedlePosition,
                        killingHeroNeedlePosition, goldenlightHitNeedlePosition,
                        goldenLightExpelledNeedlePosition, returnToIdleNeedlePosition,
                        inkularityNeedlePosition, attackingStates, length, attackSpeed, period,
                        amplitude, mRadius, mTimeFactor, stingTurnsTowardsHero, isCinematic,
                        initialTimeout, afterAttackTimeout, afterGoldenSonarHitTimeout,
                        prepareAttackTimeout, StartAttack, StopTimeoutCounter, DisconnectHero,
                        EmitGoldenLightSparks),
                       (), ())
};

// Stands on a trigger, and wakes a tail that rests. Whoever comes again soon gives it another
// pause.
class FearTailAttackAtOnce : public Component {
 public:
  Ref<FearTail> myFearTail;

  void TriggerEnter(Collider& other) override;
  void Check(Proof& proof) override;

 private:
  void ResetTriggerActivation() { triggerActivation = false; }
  void ResetTimeOut();

  bool triggerActivation = false;

  BOOST_DESCRIBE_CLASS(FearTailAttackAtOnce, (Component), (myFearTail), (), ())
};
