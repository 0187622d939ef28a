// The black bars of a cinematic. A camera of their own draws them over everything, and the buttons
// of the touch screen make way for them.
//
//   CinematicOverlayCamera::Show();
//   CinematicOverlayCamera::Hide();        they leave, and the camera goes with them
//
// content/templates/camera/bars.json has all that a scene needs.
#pragma once
#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "engine/object/object.h"

class CinematicOverlayCamera : public Component {
 public:
  static Ref<CinematicOverlayCamera> GetInstance() { return mInstance; }  // the scene's, or none
  // For whoever doesn't mind a scene without bars.
  static void Show();
  static void Hide();
  static void HideAfterDeath();  // if they stand there

  void EnableCamera();
  void EnableCameraAtOnce();  // the bars stand already
  void DisableCamera();
  void UpdateAnimator(float mUpdateOnPauseSpeed);  // moves them on while time stands still

  // ---- of the scene
  Ref<Object> mCinematicOverlay;  // the bars, with their animator
  bool epilogue = false;          // it opens behind bars that leave

  void Start() override;
  void Frame() override;

 private:
  void SwitchOff();
  void LeaveHim();

  static inline Ref<CinematicOverlayCamera> mInstance;
  Ref<Camera> mCamera;
  Ref<Animator> myAnimator;
  bool stand_ = false;  // or they leave
  bool held_ = false;   // the hero, so that they leave with what holds him

  BOOST_DESCRIBE_CLASS(CinematicOverlayCamera, (Component),
                       (mCinematicOverlay, epilogue, EnableCamera, EnableCameraAtOnce,
                        DisableCamera, UpdateAnimator),
                       (), ())
};
