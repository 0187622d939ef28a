// The Lie: what the word "lie" turns into. Three letters that play a person, shy of him and hungry
// for words.
//
// It backs away from whoever comes near, with its eyes on him; whoever runs into it pushes it, as
// he does its letters. The first word it meets that has an opposite, or the first monster, it
// swallows; then it lays down the opposite on its far side, and is gone. It can't stand golden
// light. As long as it is left in peace, it points its nose at the nearest word that it could turn
// over, and goes up to it; there it sniffs, draws back, and snaps. Above a monster it goes as far
// as the edge, looks down, and leaves the rest to him. Where there is no word, it tries a letter
// that touches it, and spits that out again.
//
// It lives on being heard: where nobody gets at it, it falls apart after a while. Whatever ends it
// before it has lied, the letters that it was made of fall in again where they lay, so he can make
// another one. So they do where he learns what it does, if he spent it on a word that did nothing,
// and where there is another monster to turn over, and no "lie" in what it has said of the first.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/template.h"
#include "game/words/thrown_word.h"  // it holds one

class Audio;
class Hero;
class Letter;
class LetterBehaviour;
class LieSpawner;
class Monster;
class WorldTriggers;

class Lie : public Component {
 public:
  // ---- set by the template
  std::vector<Ref<Transform>> lieAnimatedLetters;  // where the letters of its word glide to
  Ref<Object> justMonsterSprites;                  // all that is to be seen of it, looking right
  Ref<Collider> wordCraftDistanceTrigger;          // golden light over its middle kills it
  Loaded<Template> spikeDeathParticlesPrefab;      // what is left then
  float trots = 7;                                 // units a second, to a word that he has made

  // ---- for who makes it
  bool forceWalk = false;                  // it walks on, whoever comes
  bool forceWalkWithHeroDistance = false;  // as soon as he is so near, or past it
  float heroDistanceToForceWalk = 0;
  float forcedWalkDirection = 0;  // how much faster each second, to the right
  float actualSpeed = 0;
  Ref<LieSpawner> mLieSpawner;      // hears when another one is wanted
  std::vector<Ref<Letter>> madeOf;  // none: it came ready-made

  // ---- coming to life
  bool buildUp = false;  // it does nothing else meanwhile, unless he leans on it
  bool enableColliders = true;
  void GoToBuildUp();
  void ResetBuildUp();
  // Lets it stand on its own feet after some seconds, if it still lives.
  Routine EnableAllColliders(bool condition, float waitTime, bool rigidBodyIsKinematik);
  void MakeKinematic() { body_->StandStill(); }

  // ---- for who feeds it by hand, or lays letters down there
  bool lieDetected = false;  // it has found what it swallows
  void GoToInkularity();     // it opens its mouth
  void Swallow(std::vector<Ref<Transform>> pictures, const std::string& word);
  void RearrangeLieDueToWordScrambler();  // letters want its place
  bool IsAfter(vec2 thing) const;         // and after no word that lies nearer
  static int WayOn(vec2 from);  // where the next one will want to go: 1 is right, 0 nowhere

  // ---- its end: lie_end.cpp
  bool lieDied = false;
  void CheckGoldenLights();
  void FallApart();  // unless it swallows already

  // ---- for its clips, by way of lie_events.cpp
  bool bounce = false, bouncingInTheAir = false;
  void CheckStartAnimationState();  // it stands, unless it is coming to life
  void StopLieAbsorvation() { absorbLie = false; }
  void Snap();    // at the word that its nose lies on
  void Bite();    // into the letter that it tries
  void Vanish();  // nothing of it is left

  void Create() override;
  void Start() override;
  void Step() override;
  void Frame() override;
  void TriggerEnter(Collider& other) override;
  void Destroyed() override;
  void Check(Proof& proof) override;

 private:
  // ---- one frame
  void MindHands();
  struct Gap {
    int way = 0;  // from him to it: 1 is right
    float width = 0;
  };
  std::optional<Gap> GapTo(const Hero& hero) const;  // none: one of them is higher
  float PushOf(const Hero& hero) const;
  int StandsInHisWay(const Hero& hero) const;  // 1: on his right, 0: not at all
  void Walk();
  void MindHero(vec2 hero);
  bool HangsByItsHead() const;
  void BeAtEase(vec2 hero);
  bool IsDrawn(vec2 hero) const;
  bool IsTempted(vec2 hero) const;
  bool IsTemptedByHisWord() const;
  RayHit WhatIsBefore() const;
  bool GroundGoesOn(float ahead) const;
  void Flee(vec2 hero);
  void CalmDown();
  void WalkAway();
  void Stand(bool still);
  bool ObstacleIsInSight(float distance) const;  // behind it
  bool IsWallWithin(float way) const;            // so far to the right; it gets over low steps
  void Bounce();
  void Face(float side);
  void TurnOnTheSpot(float side);
  float side() const;  // 1: it looks to the right
  vec2 at(float ahead, float above) const;

  // ---- lie_end.cpp
  void MindWhoHears();
  bool IsOutOfReach() const;
  void GiveLettersBack();  // they fall in again where they lay

  // ---- lie_words.cpp
  void LookForWords();
  void PointAtWords();
  static Ref<Letter> NearestLetter(vec2 from);
  static std::optional<float> WayToMonster(vec2 from);
  void CheckWord(const Letter& letter);
  void TryScraps();
  Ref<Letter> UntriedScrap() const;
  bool IsChewing() const;
  void Taste(const Object& part);
  void AbsorbMonster(Monster& monster);
  void Absorb(Transform& thing, const std::string& word, float pull);
  void Take(const std::vector<Ref<Letter>>& letters);
  void Detect(const std::string& word, vec2 first, vec2 last);
  void StartLieAbsorbation();
  void AbsorbLie();
  void ComeDown();
  void StartTheTruthSpawn();
  struct Stretch {
    float from = 0, to = 0;
  };
  void LookOverFloor();
  std::optional<Stretch> HisFloor() const;
  void FindRoom();
  float GroundBelow() const;
  float GroundAt(float x) const;

  Ref<Body> body_;
  std::vector<RayHit> seen_;  // on its last look
  Ref<Animator> animator_;
  Ref<Audio> voice_;
  double born_ = 0;
  bool lieIsGrounded = false, colliders_on_ = true;
  bool walkAway = false, shocked = false;
  float pushed_ = 0;            // by him, units a second
  Ref<WorldTriggers> segment_;  // that it was made in, if any
  float unheard_for_ = 0;       // seconds

  // ---- what it swallows
  std::string lieString;
  std::vector<Ref<Transform>> lieLetters;
  std::vector<Ref<Letter>> lieLetterScripts;  // none: it is a monster
  float lieAbsorbSpeed = 0;
  bool absorbLie = false;
  float absorbing_for_ = 0;                    // seconds
  float lay_ = 0;                              // the middle of the word, before it ate that
  std::optional<float> leftWall_, rightWall_;  // near it
  bool wasted_ = false;                        // it did nothing here
  float word_ahead_ = 0;                       // units to the one that it points at; 0: none
  Ref<Letter> tempting_;                       // its nearest letter
  std::vector<Ref<Letter>> scraps_, tried_;    // letters at its mouth that say nothing
  double chews_until_ = 0;
  double leaps_until_ = 0;
  bool mDoNotRespawnNewLetters = false;  // nor would those that it swallowed
  ThrownWord truth_;
  Stretch floor_;               // on which that comes down
  std::vector<Stretch> taken_;  // of it

  BOOST_DESCRIBE_CLASS(Lie, (Component),
                       (lieAnimatedLetters, justMonsterSprites, wordCraftDistanceTrigger,
                        spikeDeathParticlesPrefab, trots, forceWalk, forceWalkWithHeroDistance,
                        heroDistanceToForceWalk, forcedWalkDirection, FallApart,
                        RearrangeLieDueToWordScrambler),
                       (), ())
};
