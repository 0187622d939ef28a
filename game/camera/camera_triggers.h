// Places of a level that steer the camera when somebody comes in.
#pragma once
#include "game/camera/camera_follow.h"

// Gives the camera other bounds or another pace. Leaving arms it again.
class CameraBounds : public Component {
 public:
  bool changeCameraBounds = false;
  vec2 camMinMaxY{0};                // seen from its segment
  bool changeRespawnMinMax = false;  // they hold after a death as well

  bool changeCameraFollowSpeed = false;
  vec2 cameraFollowSpeed{0};
  float lerpUpSpeed = 0, lerpDownSpeed = 0;

  bool changeHorizontalBounds = false;
  vec2 horizontalMinMaxBounds{0};

  void Start() override;
  void TriggerEnter(Collider&) override;
  void TriggerExit(Collider&) override { triggerActive = true; }
  void Check(Proof& proof) override;

 private:
  bool triggerActive = false;

  BOOST_DESCRIBE_CLASS(CameraBounds, (Component),
                       (changeCameraBounds, camMinMaxY, changeRespawnMinMax,
                        changeCameraFollowSpeed, cameraFollowSpeed, lerpUpSpeed, lerpDownSpeed,
                        changeHorizontalBounds, horizontalMinMaxBounds),
                       (), ())
};

// As long as he is here, his floor lies elsewhere in the picture: higher where there is something
// to see below him, a gorge, say.
class Framing : public Component {
 public:
  float floor = 0.12f;  // below the middle, as a share of half the picture's height

  void TriggerEnter(Collider&) override { FloorInView::low = floor; }
  void TriggerExit(Collider&) override { FloorInView::low = FloorInView::kLow; }
  void Disabled() override { FloorInView::low = FloorInView::kLow; }

  BOOST_DESCRIBE_CLASS(Framing, (Component), (floor), (), ())
};

// For a scene that opens on a camera of its own: the hero who comes here takes the main one along,
// and the paper overlay with it.
class CameraTrigger : public Component {
 public:
  Ref<Transform> backgroundOverlay;
  Ref<Camera> cinematicCamera;

  void DisableMainCamera() { mainCamera->SetEnabled(false); }

  void Start() override;
  void TriggerEnter(Collider& other) override;

 private:
  Ref<Camera> mainCamera;

  BOOST_DESCRIBE_CLASS(CameraTrigger, (Component),
                       (backgroundOverlay, cinematicCamera, DisableMainCamera), (), ())
};

// From here on the camera sees as much as `zoomA` at one mark and as `zoomB` at the other.
class DynamicZoomTrigger : public Component {
 public:
  Ref<Transform> pointA, pointB;
  float zoomA = 0, zoomB = 0;
  float cameraStartZoom = 0;  // after a death

  bool useAlternativeValues = false;  // on the nearly square screens of tablets
  float altZoomA = 0, altZoomB = 0, altCameraStartZoom = 0;

  void SetDynamicZoom() const;

  void Start() override;
  void TriggerEnter(Collider&) override { SetDynamicZoom(); }
  void Check(Proof& proof) override;

  BOOST_DESCRIBE_CLASS(DynamicZoomTrigger, (Component),
                       (pointA, pointB, zoomA, zoomB, cameraStartZoom, useAlternativeValues,
                        altZoomA, altZoomB, altCameraStartZoom),
                       (), ())
};

// Does so once, and only until the camera has been at the second mark and is back at the first.
class DynamicZoomTrigger_SetReset : public DynamicZoomTrigger {
 public:
  bool setZoomADynamically = false;      // on the way there it begins with what the camera sees
  Ref<Transform> zoomPointAReplacement;  // the first mark of the way back

  bool IsZoomingToB() const { return cameraState == ZOOMING_TO_B; }
  bool IsZoomingToA() const { return cameraState == ZOOMING_TO_A; }

  void Start() override;
  void TriggerEnter(Collider&) override;
  void Frame() override;

 private:
  enum cameraStates { NOT_ZOOMING, ZOOMING_TO_B, ZOOMING_TO_A };

  cameraStates cameraState = NOT_ZOOMING;
  bool triggerActive = true;
  Ref<Camera> mainCamera;
  float thisZoomA = 0;  // of the scene
  vec2 originalZoomPoints{0}, originalZoomValues{0};
  float originalStartZoom = 0;

  BOOST_DESCRIBE_CLASS(DynamicZoomTrigger_SetReset, (DynamicZoomTrigger),
                       (setZoomADynamically, zoomPointAReplacement), (), ())
};
