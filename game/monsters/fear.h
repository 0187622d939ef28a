// The fear: what the word "fear" turns into. It floats after the hero, more afraid than he is, and
// its f ends in a tail that stings (fear_tail.h). It backs off when he comes too near, and out of
// golden light. Nobody can kill it.
#pragma once
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "game/monsters/arena.h"
#include "game/monsters/monster.h"
#include "game/play/hold.h"  // its clips ask

class FearTail;

class Fear : public Monster, public EndFightMonsterInterface {
 public:
  // ---- set by the template
  Ref<FearTail> fearTail;
  Ref<Transform> figure;  // its letters, looking right
  float moveTowardsHeroSpeed = 3, moveAwayFromHeroSpeed = 3, moveOutOfGoldenSonarSpeed = 15;
  float stopDistanceToHero = 1, backAwayDistanceToHero = 0.5f;  // from side to side

  const char* word() const override { return "fear"; }
  float looks() const override { return figure->local_scale().x; }
  Routine GoToInkularity(float waitTime, float side) override;
  void OnInkularityOver();
  bool IsKillingHero() const override;  // or it is about to

  // ---- for its tail
  void GoToAttack(float attackIndex);  // 1: he is poisoned already
  void GoToImmediateDeath();
  void GoToScream();
  void GoToRepell();
  void FinishRepell() { isRepelling.LetGo({*animator_, "repelled"}); }  // before its clip ends
  void GoToAnimation(const std::string& trigger);
  Hold drawsBack;  // to sting; its clip says when it does

  // ---- for barriers, and for who makes it
  void TurnBack(float speed, const std::string& animation);  // for good
  void InstantiationFlip() { Flip(-1); }
  void BeginBuiltUp();  // it has just come out of its word

  // ---- for the boss fight
  void OnSpawned(Arena& fight) override;
  void OnTeleporting() override;
  void GoToTeleporter(Transform& target) override;

  void Create() override;
  void Start() override;
  void Frame() override;
  void Check(Proof& proof) override;

 private:
  enum MoveState { MOVE_TOWARDS_HERO, MOVE_AWAY_FROM_HERO, DONT_MOVE };

  MoveState ChooseMove(vec2 hero);
  vec2 Velocity(MoveState move, vec2 hero);
  bool WaitsForHim(vec2 hero);  // he is underground, in the fight
  bool TouchesGold() const;
  bool GoldLiesBetween(vec2 hero) const;
  void Flip(float direction);

  Ref<Body> body_;
  Ref<Animator> animator_;
  Hold isRepelling;  // golden light has just burned it
  bool hasTouchedGoldenSonar = false, enteredBarrier = false;
  bool swallowed_ = false;

  Ref<Arena> fight_;
  Ref<Transform> teleporter_;
  float source = 0, returnToSourceTimer = 0;

  BOOST_DESCRIBE_CLASS(Fear, (Monster),
                       (fearTail, figure, moveTowardsHeroSpeed, moveAwayFromHeroSpeed,
                        moveOutOfGoldenSonarSpeed, stopDistanceToHero, backAwayDistanceToHero,
                        InstantiationFlip, BeginBuiltUp, FinishRepell),
                       (), ())
};
