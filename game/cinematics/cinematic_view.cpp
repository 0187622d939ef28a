/*
 * Passes the picture between the main camera and that of a scene. Once ChangeCameraFollowGizmo has
 * set the flag, Late sends the main camera after cinematicCamera through Stage::shot. When it is
 * near enough, the paper and the background go over to cinematicCamera and the main rig is
 * switched off. The ways back each restore a different part, so a scene has to call the one that
 * fits what it gave away. CameraFollow, BackgroundParallax and the Overlay are shared state that
 * outlives a single shot.
 */
#include "game/cinematics/cinematic_view.h"

#include "game/camera/camera_follow.h"
#include "game/camera/camera_manager.h"
#include "game/camera/main_camera.h"
#include "game/camera/overlay.h"
#include "game/camera/parallax.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/hero/hero_controller.h"
#include "game/play/stage.h"

COMPONENTS(CinematicView);

namespace {

constexpr float kThere = 0.03f;        // so near the main camera has reached the other one
constexpr float kZoomAfterSting = 8;   // half the height that is seen
constexpr float kSheetReturns = 2;     // seconds after the sting until the paper is tinted again,
constexpr float kSheetOpacity = 0.9f;  // and how strongly

void HangSheet(Ref<Object> holder, Ref<Camera> camera) {
  Ref<Overlay> sheet = Overlay::Instance();
  if (!sheet || !holder) return;
  FindTagged("paper_overlay")->SetParent(holder);
  // The sheet needs both, a parent to move with and the camera it belongs to, so they change
  // together.
  sheet->myCamera = camera;
}

void SetSheetOpacity(float opacity) {
  Ref<Overlay> sheet = Overlay::Instance();
  if (sheet && sheet->effectSpriteRenderer) sheet->effectSpriteRenderer->color.a = opacity;
}

void ShowBackgroundTo(const Camera& camera) {
  BackgroundParallax::mainCamera =
      camera.object().parent() ? &camera.object().parent()->transform() : &camera.transform();
}

}  // namespace

void CinematicView::Create() {
  FindMainCamera();
  if (getParallaxStuff) Run(GetParallaxStuff());
  if (destroyPaperOverlay) myClasses::CameraManager::DestroyMainCameraPaperOverlay();
}

void CinematicView::FindMainCamera() {
  mainCamera = Camera::Main();
  if (mainCamera && disableMainCamera) mainCamera->SetEnabled(false);
}

Ref<Object> CinematicView::CameraRig() const {
  // The rig is two levels above the camera. Either level may be missing, so callers have to check
  // for null.
  Ref<Object> holder = mainCamera ? mainCamera->object().parent() : nullptr;
  return holder ? holder->parent() : nullptr;
}

Routine CinematicView::GetParallaxStuff() {
  // Whatever else sets the parallax camera during this frame goes first, and these values then
  // stand.
  co_await EndOfFrame();
  if (!cinematicCamera) co_return;
  BackgroundParallax::mainCamera = cinematicCamera->transform();
  BackgroundParallax::previousCamPos = cinematicCamera->transform().position();
  BackgroundParallax::startParallaxDefined = false;
}

void CinematicView::Frame() {
  // There may be no main camera yet in Create, or it may go away later. Each new search applies
  // disableMainCamera again.
  if (!mainCamera) FindMainCamera();
}

// ---- to the other camera

void CinematicView::ChangeCameraFollowGizmo() {
  // Without a cinematicCamera this call ends the following instead of starting it.
  mainCameraFollowingCinematic = static_cast<bool>(cinematicCamera);
}

void CinematicView::Late() {
  if (mainCameraFollowingCinematic && mainCamera && cinematicCamera) FollowCinematicCamera();
  // Written anew in each frame, so that a zoom set elsewhere in the meantime doesn't last.
  if (reactivateMainCameraAllowed) CameraFollow::cameraZoom = vec2(kZoomAfterSting);
}

void CinematicView::FollowCinematicCamera() {
  Ref<Object> rig = CameraRig();
  vec2 place = cinematicCamera->transform().position();
  // Renewed in each frame because clips move and resize the scene's camera. A factor of 2 doubles
  // the usual xSmooth.
  Stage::shot.By(*this, {.place = place,
                         .size = cinematicCamera->size,
                         .hurries = CameraFollow::xSmooth * cinematicSpeedFactor});
  // Only x and y count: 0.02 off in both is about 0.028 away, which is near enough.
  if (!rig || glm::distance(place, vec2(rig->transform().position())) >= kThere) return;
  // The handover clears the following flag, so it happens once. If it is ruled out, the main
  // camera goes on following and CameraArrived is called in each frame in which it is near.
  if (!reactivateMainCameraAllowed && !doNotDisableMainCamera) {
    // The sheet has to leave the rig before that is switched off, or it would vanish with it.
    PassPaperOverlay();
    mainCameraFollowingCinematic = false;
    cinematicCamera->SetEnabled(true);
    rig->SetActive(false);
    BackgroundParallax::mainCamera = cinematicCamera->transform();
  }
  CameraArrived();
}

void CinematicView::PassPaperOverlay() {
  if (cinematicCamera) HangSheet(cinematicCamera->object().parent(), cinematicCamera);
}

// ---- and back

// A death may end the scene before its clips do.
void CinematicView::Disabled() { mainCameraFollowingCinematic = false; }

void CinematicView::BringMainCameraBack() {
  if (mainCamera) {
    // Enables the camera but doesn't activate its rig. After a handover that takes
    // RepositionMainCamera or ReactivateMainCamera.
    mainCamera->SetEnabled(true);
    ShowBackgroundTo(*mainCamera);
  }
  if (cinematicCamera) cinematicCamera->SetEnabled(false);
  mainCameraFollowingCinematic = false;
  Stage::shot.LetGo(*this);
}

void CinematicView::ResetCameraCinematics() {
  BringMainCameraBack();
  CameraFollow::hero = resetCameraFollowTransform;
  // With no target of its own the scene gives the focus back to the hero.
  if (!resetCameraFollowTransform) myClasses::CameraManager::ChangeFocusToHero();
}

void CinematicView::RepositionMainCamera() {
  CinematicOverlayCamera::Hide();
  Ref<Object> rig = CameraRig();
  if (!rig || !cinematicCamera) return;
  rig->SetActive(true);
  // Starts from the place and size of the scene's camera, so that the picture doesn't jump when
  // the main one takes over.
  CameraFollow::CutTo(cinematicCamera->transform().position(), cinematicCamera->size);
  HangSheet(rig, mainCamera);
}

// ---- the sting of fear

void CinematicView::StartStingEffect() {
  if (Ref<HeroController> hero = HeroController::Instance()) hero->isIntoxicated = true;
  if (Ref<MainCamera> eye = mainCamera ? mainCamera->object().Get<MainCamera>() : nullptr)
    eye->StartStingEffect();
}

void CinematicView::EndStingEffect() {
  if (Ref<HeroController> hero = HeroController::Instance()) hero->EndStingEffect();
  // Nothing here resets this: from now on Late holds the zoom, and following no longer hands over
  // to the scene's camera.
  reactivateMainCameraAllowed = true;
  ReactivateMainCamera();
}

void CinematicView::ReactivateMainCamera() {
  Ref<Object> rig = CameraRig();
  if (!rig) return;
  rig->SetActive(true);
  // The place is the rig's own, so the cut changes the size and not the position.
  CameraFollow::CutTo(rig->transform().position(), kZoomAfterSting);
  CameraFollow::cameraZoom = vec2(kZoomAfterSting);
  HangSheet(rig, mainCamera);
  // The sheet is back on the main camera but unseen, until ShowOverlay sets it to 0.9 two seconds
  // later.
  SetSheetOpacity(0);
  ReactivateOverlayLater();
}

void CinematicView::ReactivateOverlayLater() { Run(ShowOverlay()); }
Routine CinematicView::ShowOverlay() {
  co_await Seconds(kSheetReturns);
  SetSheetOpacity(kSheetOpacity);
}

// ---- how much it sees

void CinematicView::ChangeCinematicSpeedFactor(int speed) {
  cinematicSpeedFactor = static_cast<float>(speed);
}

void CinematicView::ChangeCameraZoomPoints() {
  // Each zoom belongs to the x of its point, zoomA to zoomPointA and zoomB to zoomPointB, so one
  // point alone is no use and the old values stay.
  if (!zoomPointA || !zoomPointB) return;
  CameraFollow::cameraZoom = {zoomA, zoomB};
  CameraFollow::zoomPositions = {zoomPointA->position().x, zoomPointB->position().x};
}

// ---- black bars

void CinematicView::EnableCinematicBlacks() { CinematicOverlayCamera::Show(); }
void CinematicView::EnableCinematicBlacksAtOnce() {
  if (auto bars = CinematicOverlayCamera::GetInstance()) bars->EnableCameraAtOnce();
}
void CinematicView::DisableCinematicBlacks() { CinematicOverlayCamera::Hide(); }
void CinematicView::StartCinematicAnimationEvent() { EnableCinematicBlacks(); }
