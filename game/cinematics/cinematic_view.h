// Lets the clips of a scene direct the picture: they move `cinematicCamera` and change its size,
// and after "ChangeCameraFollowGizmo" the main camera follows, until it is there and hands over to
// it.
#pragma once
#include "engine/graphics/camera.h"
#include "engine/object/object.h"

class CinematicView : public Component {
 public:
  Ref<Camera> cinematicCamera;
  float cinematicSpeedFactor = 1;       // of the main camera while it follows that one
  bool doNotDisableMainCamera = false;  // it goes on following; or else the other one takes over
  bool disableMainCamera = false, destroyPaperOverlay = false, getParallaxStuff = false;
  Ref<Transform> resetCameraFollowTransform;  // none: the hero
  float zoomA = 0, zoomB = 0;
  Ref<Transform> zoomPointA, zoomPointB;

  void ChangeCameraFollowGizmo();
  void ResetCameraCinematics();
  void PassPaperOverlay();
  void RepositionMainCamera();
  void ReactivateMainCamera();
  void ReactivateOverlayLater();
  void StartStingEffect();
  void EndStingEffect();
  void ChangeCinematicSpeedFactor(int speed);
  void ChangeCameraZoomPoints();
  Routine GetParallaxStuff();  // the background goes along with its camera

  // ---- black bars
  void EnableCinematicBlacks();
  void EnableCinematicBlacksAtOnce();
  void DisableCinematicBlacks();
  void StartCinematicAnimationEvent();

  void Create() override;
  void Frame() override;
  void Late() override;
  void Disabled() override;

 protected:
  virtual void CameraArrived() {}  // the main camera has reached that of the scene
  void BringMainCameraBack();

 private:
  void FindMainCamera();
  void FollowCinematicCamera();
  Routine ShowOverlay();
  Ref<Object> CameraRig() const;

  Ref<Camera> mainCamera;
  bool mainCameraFollowingCinematic = false;
  bool reactivateMainCameraAllowed = false;  // after the sting it sees as much as it did before

  BOOST_DESCRIBE_CLASS(CinematicView, (Component),
                       (cinematicCamera, cinematicSpeedFactor, doNotDisableMainCamera,
                        disableMainCamera, destroyPaperOverlay, getParallaxStuff,
                        resetCameraFollowTransform, zoomA, zoomB, zoomPointA, zoomPointB,
                        ChangeCameraFollowGizmo, ResetCameraCinematics, PassPaperOverlay,
                        RepositionMainCamera, ReactivateMainCamera, ReactivateOverlayLater,
                        StartStingEffect, EndStingEffect, ChangeCinematicSpeedFactor,
                        ChangeCameraZoomPoints, GetParallaxStuff, EnableCinematicBlacks,
                        EnableCinematicBlacksAtOnce, DisableCinematicBlacks,
                        StartCinematicAnimationEvent),
                       (), ())
};
