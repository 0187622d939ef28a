// The Maw's hound (Garmr): it brings it bad words, drops bombs around the hero, and calls monsters.
#pragma once
#include "engine/animation/animator.h"
#include "engine/resources/resources.h"
#include "game/play/hold.h"  // its clips ask

class BombController;
class Template;
class UseMachine;

class GarmrController : public Component {
 public:
  Ref<Animator> garmrAnimator;
  Ref<UseMachine> garmrUseMachine;
  Ref<BombController> myBombController;

  void GarmrActive(bool condition) { object().SetActive(condition); }
  void HideGarmr(bool condition) { GarmrActive(!condition); }
  void ThrowBombs(float seconds);                                 // then
  void HoldBombs();                                               // those that don't fall yet
  void Hush();                                                    // from now on it only listens
  bool ThrowsBombs() const { return static_cast<bool>(bombs_); }  // until the last one is down
  Routine ThrowLettersInSeconds(float seconds);                   // a bad word goes into the tubes
  void Summon();  // it calls a monster, and says when that may come
  Hold calls;     // one; a bomb or a word may cut that short
  void TriggerMonsterCreation();

  // ---- what its clips go by
  void SetGarmrTrigger(const std::string& trigger) { garmrAnimator->SetTrigger(trigger); }
  void SetGarmrBoolTrue(const std::string& name) { garmrAnimator->SetBool(name, true); }
  void SetGarmrBoolFalse(const std::string& name) { garmrAnimator->SetBool(name, false); }
  Routine SetGarmrTriggerInSeconds(float seconds, std::string trigger);

 private:
  Routine ThrowBombsIn(float seconds);

  Running bombs_;
  std::string lastWordCreated = "evil";

  BOOST_DESCRIBE_CLASS(GarmrController, (Component),
                       (garmrAnimator, garmrUseMachine, myBombController, TriggerMonsterCreation,
                        HideGarmr, SetGarmrTrigger, SetGarmrBoolTrue, SetGarmrBoolFalse,
                        SetGarmrTriggerInSeconds),
                       (), ())
};

// An o with a burning accent. It bursts where it meets the ground; there it glows from the start.
class Bomb : public Component {
 public:
  Ref<Transform> mark;

  void Start() override;
  void Late() override { mark->SetPosition(target_); }
  void TriggerEnter(Collider& other) override;

 private:
  vec2 target_{0};

  BOOST_DESCRIBE_CLASS(Bomb, (Component), (mark), (), ())
};

// Bombs fall from its height. One of each volley falls close to the left of him, the others further
// on to the right: whoever stands still is safe. The accent of the last one leans the wrong way.
class BombController : public Component {
 public:
  Loaded<Template> bombPrefab, dudPrefab;

  void InstantiateBombs();
  void InstantiateBombsInSeconds(float seconds) {
    CallIn(seconds, &BombController::InstantiateBombs);
  }
  void InstantiateBombMatrix(int matrixCount, float intervalDelay) {
    InstantiateBombMatrixInSeconds(0, matrixCount, intervalDelay);
  }
  void InstantiateBombMatrixInSeconds(float seconds, int matrixCount, float intervalDelay);
  void PlayBombAudio();
  void Hold() { CancelCalls(&BombController::InstantiateBombs); }

  void Check(Proof& proof) override;

 private:
  void Drop(const Loaded<Template>& prefab, float x);

  BOOST_DESCRIBE_CLASS(BombController, (Component),
                       (bombPrefab, dudPrefab, InstantiateBombs, InstantiateBombsInSeconds,
                        InstantiateBombMatrix, PlayBombAudio),
                       (), ())
};
