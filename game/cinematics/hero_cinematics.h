// Hands the hero over to a scene, and takes him back. One of its reactions runs where he comes in,
// or when a word or a clip asks for it:
//
//   {"name": "beside her", "layer": "zone", "BoxCollider": {"trigger": true, "size": [2, 4]},
//    "HeroCinematicReactions": {"reactions": "Stop"}}
//
// The rest is for the clips of the scene, which call it by name.
#pragma once
#include <functional>

#include "engine/animation/animator.h"
#include "engine/resources/template.h"
#include "game/cinematics/cinematic_view.h"
#include "game/foundation/register.h"

class Collider;
class HeroCinematicReactions;
class HeroController;

// Each reaction is known by the name that scenes give it, and enters itself from a file of its own:
//
//   static const Register<HeroReaction> bow{{"Bow", {&HeroCinematicReactions::StopWalking}}};
//
// Those that take only a line stand together in hero_reactions.cpp.
struct HeroReaction {
  static constexpr const char* kWhat = "reaction";
  std::function<void(HeroCinematicReactions& scene)> act;
  bool again = false;  // it can be asked for once more
};

// Is told when the animation of a scene begins.
class ReactToCinematic {
 public:
  virtual ~ReactToCinematic() = default;
  virtual void OnStartCinematic() = 0;
};

// He runs on by himself, a little faster than he can. 1: to the right, -1: to the left.
void HurryOn(HeroController& hero, int direction);

class HeroCinematicReactions : public CinematicView {
 public:
  // ---- what happens, and when the scene's animation begins
  Entered<HeroReaction> reactions{"MakeKinematic"};
  bool alwaysTrigger = false;  // armed again when he leaves
  bool activateCinematicAnimationImidiatly = false, activateCinematicAnimationWithDelay = false;
  float activationDelay = 0;
  bool musicVolumeDown = false;
  Ref<Animator> cinematicAnimator;
  std::vector<Ref<Object>> objectsReactingOnCinematic;

  // ---- how he is held
  vec2 brakeSpeeds{0};  // on the ground, in the air
  bool isKinematic = false, releaseBlockMovement = false;
  bool flip = false;
  int flipDirection = 0;

  // ---- his double
  Ref<Transform> cinematicHero;
  float lerpSpeed = 0;     // at which he glides to it, shares of the way a second
  bool lerpInAir = false;  // or else only while he stands
  bool leapOfFaithCinematic = false;

  // ---- what it makes
  Loaded<Template> heroPrefab;
  Ref<Transform> heroInstantiationPosition;
  bool heroIsintoxocated = false;
  std::vector<Loaded<Template>> instantiationObjects;
  std::vector<Ref<Transform>> instantiationPositions;

  // ---- the end of a chapter
  int chapterToLoad = 0;  // the number of its scene
  float waitForLoad = 0;  // seconds, after the results
  Routine LoadChapter();

  void Execute();

  // ---- the hero: hero_cinematics.cpp
  void MakeKinematic();
  void StopWalking();
  void DontMove();
  void BalanceScared();
  void GotoBalanceScared();
  void Startle();
  void GotoCinematicIdle();
  void BlockHeroAndGoToIdle();
  void GrabLetter();
  void ForceRunning();
  void ReleaseBlockMovement();
  void AllowHeroMovement();

  // ---- his double: hero_double.cpp
  void StartLerpToCinematicHero();
  void CinematicHeroActive(bool condition);
  void DisableLofH();

  // ---- the scene: cinematic_scenes.cpp
  void ActivateCinematicAnimation();
  void ActivateCinematicAnimationIn(float seconds);
  Routine ActivateCinematicCameraIn(float seconds);
  void CancelScramble();
  void DeactivateGoldenSonar();
  void PassAudioClip(int audioIndex);
  void CrossFadeBaseMusic(const std::string& music);
  void DeactivateMenuLogo();
  void InstantiateHero();
  void ResetMenuBools();
  void InstantiateObjects();
  void ResetIntroCinematics();
  void ResetIntroCinematicsWithDeactivationChildCount(int deactivationChildCount);
  void DeactivateCinematicAssets(int deactivationChildCount);

  Ref<HeroController> Hero();

  void Frame() override;
  void TriggerEnter(Collider& other) override;
  void TriggerExit(Collider& other) override;

 private:
  void SetKinematic(HeroController& hero, bool kinematic) const;
  void GlideToCinematicHero();
  void CameraArrived() override;

  bool triggerEntered = false;  // it has done its part
  Ref<HeroController> heroController;
  bool lerpToCinematicHero = false;
  float lerpIndex = 0;
  vec3 lerpStartPosition{0};

  BOOST_DESCRIBE_CLASS(
      HeroCinematicReactions, (CinematicView),
      (reactions, alwaysTrigger, activateCinematicAnimationImidiatly,
       activateCinematicAnimationWithDelay, activationDelay, musicVolumeDown, cinematicAnimator,
       objectsReactingOnCinematic, brakeSpeeds, isKinematic, releaseBlockMovement, flip,
       flipDirection, cinematicHero, lerpSpeed, lerpInAir, leapOfFaithCinematic, heroPrefab,
       heroInstantiationPosition, heroIsintoxocated, instantiationObjects, instantiationPositions,
       chapterToLoad, waitForLoad, Execute, MakeKinematic, StopWalking, DontMove, BalanceScared,
       GotoBalanceScared, Startle, GotoCinematicIdle, BlockHeroAndGoToIdle, GrabLetter,
       ForceRunning, ReleaseBlockMovement, AllowHeroMovement, StartLerpToCinematicHero,
       CinematicHeroActive, DisableLofH, ActivateCinematicAnimation, CancelScramble,
       DeactivateGoldenSonar, PassAudioClip, CrossFadeBaseMusic, DeactivateMenuLogo,
       InstantiateHero, ResetMenuBools, InstantiateObjects, ResetIntroCinematics,
       ResetIntroCinematicsWithDeactivationChildCount, DeactivateCinematicAssets),
      (), (ActivateCinematicAnimationIn, ActivateCinematicCameraIn, LoadChapter))
};
