// Places of a level from which on the camera sees more of it, or less.
#pragma once
#include "engine/graphics/camera.h"
#include "engine/object/object.h"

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
