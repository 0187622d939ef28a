#include "game/cinematics/cinematic_overlay_camera.h"

#include "engine/log.h"
#include "engine/time/time.h"
#include "game/hero/hero_events.h"
#include "game/hints/hint_system.h"
#include "game/play/hud.h"
#include "game/play/rules.h"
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
  HeroEvents::freed.Add(this, &CinematicOverlayCamera::LeaveHim);
  if (!epilogue) return SwitchOff();
  if (!myAnimator) return;
  myAnimator->SetTrigger("active_at_start");
  myAnimator->SetTrigger("activate");
}

void CinematicOverlayCamera::EnableCamera(float) {
  Hud::SetPlayButtonsActiveFromCinematic(false, 0);
  if (Ref<HintSystem> hints = HintSystem::Instance()) hints->DisableHintSystem();
  if (mCamera->enabled()) return;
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
  if (!Holds(Rule::farewell)) {
    Hud::SetPlayButtonsActiveFromCinematic(true, 0);
    if (Ref<HintSystem> hints = HintSystem::Instance()) hints->EnableHintSystem();
  }
  // Bars that are off would remember it for the next time.
  if (myAnimator && mCamera->enabled()) myAnimator->SetTrigger("activate");
  CallIn(kLeaveSeconds, "SwitchOff");
}

// Bars on their way don't hang over the letter board while the play stands still.
void CinematicOverlayCamera::Frame() {
  if (WordCraft::usingScrambler && Time::scale() == 0) UpdateAnimator(Time::real_delta());
}

// Nobody plays behind bars.
void CinematicOverlayCamera::LeaveHim() {
  if (mCamera->enabled()) DisableCamera();
}

void CinematicOverlayCamera::UpdateAnimator(float mUpdateOnPauseSpeed) {
  if (myAnimator) myAnimator->Advance(mUpdateOnPauseSpeed);
}

void CinematicOverlayCamera::SwitchOff() {
  mCamera->SetEnabled(false);
  if (mCinematicOverlay) mCinematicOverlay->SetActive(false);
}
