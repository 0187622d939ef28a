// Triggers that turn the camera's focus and do something more.
#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/time/time.h"
#include "game/camera/camera_follow.h"
#include "game/cinematics/camera_focus.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/cinematics/cinematic_trigger.h"
#include "game/input/my_input.h"
#include "game/play/menu.h"
#include "game/play/world.h"

namespace {

constexpr float kWayBack = 1;  // seconds until he is in the picture again

// Shows something behind black bars, then goes back to the hero, or to how the place is seen
// normally. The template "glance" holds him meanwhile. Whoever presses a key has seen it.
class ChangeCameraFocus_Double : public ChangeCameraFocus {
 public:
  Ref<ChangeCameraFocus> normalCameraFocus;  // disabled until then; none: the hero
  float returnToNormalInSeconds = 0;
  bool releaseHeroBlock = false, disableCinematicVisuals = false;

  void TriggerEnter(Collider&) override { CCFDoubleTriggerEnter(); }
  void CCFDoubleTriggerEnter() {
    if (triggerEntered) return;
    CCFTriggerEnter();
    if (!Menu::InScrambleTutSegment() || !Menu::wordScramblerTutButtonTextShownDone)
      CinematicOverlayCamera::Show();
    Run(ReturnToNormal());
  }

 private:
  Routine ReturnToNormal() {
    Ref<Object> hero = World::hero;
    co_await Seconds(std::min(kGlance, returnToNormalInSeconds));
    for (float left = returnToNormalInSeconds - kGlance; left > 0 && !MyInput::PlayerGoesOn();
         left -= Time::delta())
      co_await NextFrame();
    SetLerpDummyHero(false);
    if (World::hero != hero) {
      co_return Destroy(this);  // he has died, and all of it is over
    } else if (!normalCameraFocus) {
      FocusOnHero();
    } else {
      normalCameraFocus->SetEnabled(true);
      normalCameraFocus->ChangeFocusToScene();
      normalCameraFocus->SetDummyHeroToFinalLerp();
    }
    co_await Seconds(kWayBack);
    if (disableCinematicVisuals) CinematicOverlayCamera::Hide();
    if (releaseHeroBlock) {
      if (Ref<CinematicTrigger> cinematic = object().Get<CinematicTrigger>())
        cinematic->ReleaseHeroBlock();
    }
    Destroy(this);
  }

  BOOST_DESCRIBE_CLASS(ChangeCameraFocus_Double, (ChangeCameraFocus),
                       (normalCameraFocus, returnToNormalInSeconds, releaseHeroBlock,
                        disableCinematicVisuals),
                       (), ())
};

// Shows something to whoever stops there, and to nobody who runs by, or holds a letter: he is busy.
// He is free all the time.
class ShownAtRest : public ChangeCameraFocus {
 public:
  float seconds = 2.4f;

  void TriggerEnter(Collider&) override {}
  void TriggerExit(Collider&) override {}
  void Frame() override {
    ChangeCameraFocus::Frame();
    const bool rests = HeRests(), shows = left_ > 0;
    if (shows) left_ = rests ? left_ - Time::delta() : 0;
    if (shows && left_ <= 0) GoBack();
    const bool is_busy = World::letterLifted || World::letterBeingTouched;
    if (triggerEntered || !rests || is_busy || !HeStandsHere(0)) return;
    triggerEntered = true;
    left_ = seconds;
    ChangeFocusToScene();
  }

 private:
  float left_ = 0;  // seconds that he looks on

  BOOST_DESCRIBE_CLASS(ShownAtRest, (ChangeCameraFocus), (seconds), (), ())
};

// The way out of the room without an end: its own triggers go, and its word works.
class ChangeCameraFocus_Infinity_Room : public ChangeCameraFocus {
 public:
  Ref<Object> disableObject;  // that has the room's triggers
  bool enableWordCraft = false;
  Ref<Animator> ikarusAnimator;

  void TriggerEnter(Collider&) override {
    if (triggerEntered) return;
    if (enableWordCraft) Run(EnableWordCraft());
    CCFTriggerEnter();
    if (disableObject && disableObject->active()) disableObject->SetActive(false);
    if (ikarusAnimator) ikarusAnimator->SetTrigger("activate");
  }

 private:
  Routine EnableWordCraft() {
    co_await Seconds(0.3f);
    if (disableObject) disableObject->Send("EnableWordCraft");
    enableWordCraft = false;
  }

  BOOST_DESCRIBE_CLASS(ChangeCameraFocus_Infinity_Room, (ChangeCameraFocus),
                       (disableObject, enableWordCraft, ikarusAnimator), (), ())
};

// Holds the hero while the camera shows him what is missing, until the stairs are there.
class ChangeCameraFocus_Solidarity : public ChangeCameraFocus {
 public:
  bool stairsAlreadyCrafted = false;

  void Start() override {
    stairsAlreadyCrafted = false;
    myCinematicTrigger = object().Get<CinematicTrigger>();
  }
  void StairsAlreadyCrafted() { stairsAlreadyCrafted = true; }
  void CameraFocusToSceneInSolidarity() {
    if (stairsAlreadyCrafted) return;
    ChangeFocusToScene();
    speed_before_ = CameraFollow::xSmooth;
    ChangeCameraHorizontalSpeed(0.3f);
    if (myCinematicTrigger) myCinematicTrigger->BlockHero();
  }
  void FocusOnHero() override {
    ChangeCameraFocus::FocusOnHero();
    if (speed_before_ > 0) ChangeCameraHorizontalSpeed(std::exchange(speed_before_, 0.0f));
  }

 private:
  Ref<CinematicTrigger> myCinematicTrigger;
  float speed_before_ = 0;  // of the camera

  BOOST_DESCRIBE_CLASS(ChangeCameraFocus_Solidarity, (ChangeCameraFocus),
                       (stairsAlreadyCrafted, StairsAlreadyCrafted, CameraFocusToSceneInSolidarity),
                       (), ())
};

// Whoever comes in sees what other triggers show, without the way there.
class ChangeCameraFocusToScene_Aditional : public Component {
 public:
  std::vector<Ref<ChangeCameraFocus>> aditionalCameraFocuses;

  void TriggerEnter(Collider&) override {
    for (const Ref<ChangeCameraFocus>& focus : aditionalCameraFocuses)
      if (focus) focus->SetLerpToDone();
  }

 private:
  BOOST_DESCRIBE_CLASS(ChangeCameraFocusToScene_Aditional, (Component), (aditionalCameraFocuses),
                       (), ())
};

COMPONENTS(ChangeCameraFocus_Double, ShownAtRest, ChangeCameraFocus_Infinity_Room,
           ChangeCameraFocus_Solidarity, ChangeCameraFocusToScene_Aditional);

}  // namespace
