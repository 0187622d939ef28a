// Turns the camera away from the hero to a part of the level, or back to him. Meanwhile it follows
// a dummy, which glides to the place that is to be seen.
#pragma once
#include "engine/object/object.h"

class Collider;

class ChangeCameraFocus : public Component {
 public:
  // ---- of the scene
  bool deactivateInTabletScreen = false;
  bool noDetectionByTrigger = false;  // it acts only when it is told to
  bool alwaysTrigger = false;         // armed again when he leaves
  bool undisturbed = false;  // no buttons and no notices until the picture goes back to him

  bool changeFocusToHero = false;                   // or else to the scene
  Ref<ChangeCameraFocus> focusToSceneResetTrigger;  // whose dummy then goes home

  Ref<Transform> dummyHero, lerpToPosition;
  float lerpSpeed = 0;                // 0: the dummy stays where it is
  bool lerpSpeedLinear = false;       // ways in a second, or else shares of what is left
  float cinematicSpeedFactor = 0;     // of the camera's pace; 0: the usual one
  bool useAlternativeValues = false;  // on the nearly square screens of tablets
  Ref<Transform> altLerpToPosition;
  bool use2to1Values = false;
  Ref<Transform> altLerp2to1ToPosition;

  bool changeCameraFollowSpeed = false;
  vec2 newFollowSpeed{0};

  void CCFTriggerEnter();
  void CCFStart();
  void ChangeFocusToScene();
  virtual void FocusOnHero();
  void ResetLerp();
  void ResetTrigger();   // after a death
  void SetLerpToDone();  // the dummy is there at once
  void SetDummyHeroToFinalLerp();
  void SetLerpDummyHero(bool condition) { lerpDummyHero = condition; }

  void ChangeCameraHorizontalSpeed(float speed);
  void ChangeCameraVerticalSpeed(float speed);
  void ChangeCameraFocusToHero_Seconds(float seconds);

  void Start() override;
  void Frame() override;
  void TriggerEnter(Collider&) override { CCFTriggerEnter(); }
  void TriggerExit(Collider&) override;

 protected:
  static constexpr float kGlance = 1.2f;  // seconds that everybody sees what is shown

  bool triggerEntered = false;

  bool HeStandsHere(float beside) const;  // or so near to it
  bool HeRests();  // asked in each frame: he has stood for a while, and has time to look
  void GoBack();

 private:
  void Focus();
  Routine ShowFor(float seconds, bool once_more);
  Routine ShowOnceHeRests(float within);
  void FetchHim();
  float SpeedFactor() const { return cinematicSpeedFactor > 0 ? cinematicSpeedFactor : 1; }

  bool lerpDummyHero = false;
  vec3 lerpStartPosition{0};
  float lerpIndex = 0;
  float unseen_for_ = 0;  // seconds
  vec3 stood_{0};         // he, in the frame before,
  float rests_ = 0;       // and for so long
  Running shows_;         // the last look that it was told to take

  BOOST_DESCRIBE_CLASS(ChangeCameraFocus, (Component),
                       (deactivateInTabletScreen, noDetectionByTrigger, alwaysTrigger, undisturbed,
                        changeFocusToHero, focusToSceneResetTrigger, dummyHero, lerpToPosition,
                        lerpSpeed, lerpSpeedLinear, cinematicSpeedFactor, useAlternativeValues,
                        altLerpToPosition, use2to1Values, altLerp2to1ToPosition,
                        changeCameraFollowSpeed, newFollowSpeed, ChangeFocusToScene,
                        ChangeCameraHorizontalSpeed, ChangeCameraVerticalSpeed,
                        ChangeCameraFocusToHero_Seconds),
                       (), ())
};
