// Where the hero comes in, play becomes a scene: the music sinks, the camera leaves him and glides
// to a place, the paper takes another colour, black bars come in, and he stops, brakes or runs on.
#pragma once
#include "engine/object/object.h"

class Collider;
class HeroController;

class CinematicTrigger : public Component {
 public:
  // ---- of the scene
  bool scrambleTutorialTrigger = false;  // only while the scrambler has to be learned
  bool alwaysTrigger = false;            // armed again when he leaves

  bool musicVolumeDown = false;
  bool cinematicCamera = false;
  Ref<Transform> cameraLerpToTransform;  // none: here
  float cameraOrthographicSize = 0, cameraCinematicLerp = 0;
  bool useAlternativeValues = false;  // on the nearly square screens of tablets
  Ref<Transform> altCameraLerpToPosition;

  bool activateCinematicPaperOverlay = false;
  int colorIndex = 0, colorOpacity = 0;
  bool activateBlackCinematicOverlay = false;

  bool blockHeroMovement = false, brakeHero = false, forceRunning = false;
  int runningDirection = 0;  // 1: to the right, -1: to the left

  void OnHeroEntered(Collider& other);
  void Execute(Object& otherGameObject);
  void BlockHero();  // he stands still behind black bars
  void ReleaseHeroBlock();

  // ---- for clips and level events
  void ForceRunning();
  void BlockHeroMovement();
  void ReleaseBlockAndForceIdle();
  void AtivateAllActivationTriggers();

  void Start() override;
  void TriggerEnter(Collider& other) override;
  void TriggerExit(Collider& other) override;

 protected:
  bool cinematicTriggered = false;

 private:
  bool FindHero();

  Ref<HeroController> heroController;

  BOOST_DESCRIBE_CLASS(CinematicTrigger, (Component),
                       (scrambleTutorialTrigger, alwaysTrigger, musicVolumeDown, cinematicCamera,
                        cameraLerpToTransform, cameraOrthographicSize, cameraCinematicLerp,
                        useAlternativeValues, altCameraLerpToPosition,
                        activateCinematicPaperOverlay, colorIndex, colorOpacity,
                        activateBlackCinematicOverlay, blockHeroMovement, brakeHero, forceRunning,
                        runningDirection, ForceRunning, BlockHeroMovement, ReleaseBlockAndForceIdle,
                        AtivateAllActivationTriggers),
                       (), ())
};

// Also lets the place that switches to the introduction of the last fight sink into the hero's way.
class CinematicTrigger_BossFight : public CinematicTrigger {
 public:
  void StartBossFight(Collider& other);

  void TriggerEnter(Collider& other) override;

 private:
  BOOST_DESCRIBE_CLASS(CinematicTrigger_BossFight, (CinematicTrigger), (), (), ())
};
