/*
 * Switches the bars and their camera on and off and keeps their animator in step. The static calls
 * go to the instance that started last and do nothing without one. Showing takes effect at once,
 * while leaving gives the animator time before a delayed SwitchOff. In between, Frame compares the
 * animator's state with stand_ and triggers it until both agree.
 */
#include "game/cinematics/cinematic_overlay_camera.h"

#include "engine/log.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/rules.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"

COMPONENTS(CinematicOverlayCamera);

namespace {

constexpr float kLeaveSeconds = 2.8f;

}  // namespace

void CinematicOverlayCamera::Show() {
  if (mInstance) mInstance->EnableCamera();
}
void CinematicOverlayCamera::Hide() {
  if (mInstance) mInstance->DisableCamera();
}

void CinematicOverlayCamera::HideAfterDeath() {
  if (mInstance) mInstance->LeaveHim();
}

void CinematicOverlayCamera::Start() {
  mCamera = object().Get<Camera>();
  if (mCinematicOverlay) myAnimator = mCinematicOverlay->GetBelow<Animator>(Include::Everything);
  mInstance = this;
  // In the epilogue camera and bars stay on while stand_ is false, so Frame sends them away.
  if (!epilogue) return SwitchOff();
  if (myAnimator) myAnimator->SetTrigger("active_at_start");
}

void CinematicOverlayCamera::EnableCamera() {
  Stage::bars.By(*this);
  // A SwitchOff still waiting from an earlier DisableCamera would take the new bars away.
  CancelCalls(&CinematicOverlayCamera::SwitchOff);
  stand_ = true;
  mCamera->SetEnabled(true);
  if (mCinematicOverlay) mCinematicOverlay->SetActive(true);
}

void CinematicOverlayCamera::EnableCameraAtOnce() {
  Log::Game("Enable camera at once");
  EnableCamera();
  if (myAnimator) myAnimator->SetTrigger("active_at_start");
}

void CinematicOverlayCamera::DisableCamera() {
  Log::Game("Disable Camera");
  if (!Holds(Rule::farewell)) Stage::bars.LetGo(*this);
  stand_ = false;
  CancelCalls(&CinematicOverlayCamera::SwitchOff);
  CallIn(kLeaveSeconds, &CinematicOverlayCamera::SwitchOff);
}

void CinematicOverlayCamera::Frame() {
  // Nobody plays behind bars.
  const Hero* hero = World::myHeroController.get();
  bool held = hero && hero->blockMovent;
  if (std::exchange(held_, held) && !held) LeaveHim();
  // They don't hang over the letter board while the play stands still.
  if (WordCraft::usingScrambler && Time::scale() == 0) UpdateAnimator(Time::real_delta());
  if (!myAnimator || !mCamera->enabled()) return;
  bool leave = myAnimator->state() == "leaving";
  // Equal values mean a mismatch: leaving though they should stand, or not leaving though they
  // should. Otherwise a leftover trigger is cleared, or it would turn them round again.
  if (leave == stand_) myAnimator->SetTrigger("activate");
  else myAnimator->ResetTrigger("activate");
}

void CinematicOverlayCamera::LeaveHim() {
  // Without this check a second call would start the 2.8 seconds anew.
  if (stand_) DisableCamera();
}

void CinematicOverlayCamera::UpdateAnimator(float mUpdateOnPauseSpeed) {
  if (myAnimator) myAnimator->Advance(mUpdateOnPauseSpeed);
}

void CinematicOverlayCamera::SwitchOff() {
  mCamera->SetEnabled(false);
  if (mCinematicOverlay) mCinematicOverlay->SetActive(false);
}
