// Hands the hero over to a scene, and takes him back. One of its reactions runs where he comes in,
// or when a word or a clip asks for it:
//
//   {"name": "beside her", "layer": "zone", "BoxCollider": {"trigger": true, "size": [2, 4]},
//    "HeroCinematicReactions": {"reactions": "Stop"}}
//
// The rest is for the clips of the scene, which call it by name.
#pragma once
#include "engine/animation/animator.h"
#include "engine/resources/template.h"
#include "game/cinematics/cinematic_view.h"

class Collider;
class HeroController;

// Is told when the animation of a scene begins.
class ReactToCinematic {
 public:
  virtual ~ReactToCinematic() = default;
  virtual void OnStartCinematic() = 0;
};

class HeroCinematicReactions : public CinematicView {
 public:
  enum class Reactions {
    MakeKinematic,
    Stop,
    Balance_Scared,
    LoadChapter,
    ShowRestartMenu,
    SwitchToCinematic,  // a double plays on in his place
    DontMove,
    GarnrFearBuildUp,
    SwitchToBossIntroCinematic,
    GoToCinematicIdle,
    ScrambleTutPushLetter,
    ScrambleTutStart,
    AfterFearBuildUp,
    JustTriggerAnimation,
    GoToSimpleCinematicCamera
  };
  BOOST_DESCRIBE_NESTED_ENUM(Reactions, MakeKinematic, Stop, Balance_Scared, LoadChapter,
                             ShowRestartMenu, SwitchToCinematic, DontMove, GarnrFearBuildUp,
                             SwitchToBossIntroCinematic, GoToCinematicIdle, ScrambleTutPushLetter,
                             ScrambleTutStart, AfterFearBuildUp, JustTriggerAnimation,
                             GoToSimpleCinematicCamera)

  // ---- what happens, and when the scene's animation begins
  Reactions reactions = Reactions::MakeKinematic;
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
  void StartLerpToCinematicHero();
  void CinematicHeroActive(bool condition);
  void DisableLofH();

  // ---- the scene: cinematic_scenes.cpp
  void ActivateCinematicAnimation();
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

  void Frame() override;
  void TriggerEnter(Collider& other) override;
  void TriggerExit(Collider& other) override;

 private:
  void React();
  Ref<HeroController> Hero();
  void SetKinematic(HeroController& hero, bool kinematic) const;
  void GlideToCinematicHero();

  // ---- cinematic_scenes.cpp
  void ActivateCinematicAnimationIn(float seconds);
  Routine ActivateCinematicCameraIn(float seconds);
  Routine LoadChapter();

  void CameraArrived() override;

  bool triggerEntered = false;  // it has done its part
  Ref<HeroController> heroController;
  bool lerpToCinematicHero = false;
  float lerpIndex = 0;
  vec3 lerpStartPosition{0};
  Ref<Object> lofH;  // the letter on which the leap of faith ends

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
      (), (ActivateCinematicAnimationIn))
};
