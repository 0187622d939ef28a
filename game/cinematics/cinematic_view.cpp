#include "game/cinematics/cinematic_view.h"

#include "game/camera/camera_follow.h"
#include "game/camera/camera_tools.h"
#include "game/camera/overlay.h"
#include "game/camera/parallax.h"
#include "game/cinematics/cinematic_overlay_camera.h"

COMPONENTS(CinematicView);

namespace {

constexpr float kThere = 0.03f;  // so near the main camera has reached the other one

Ref<Overlay> Sheet() {
  Ref<Object> sheet = FindTagged("paper_overlay");
  return sheet ? sheet->GetBelow<Overlay>() : nullptr;
}

void HangSheet(Ref<Object> holder, Ref<Camera> camera) {
  Ref<Overlay> sheet = Sheet();
  if (!sheet || !holder) return;
  FindTagged("paper_overlay")->SetParent(holder);
  sheet->myCamera = camera;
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
  Ref<Object> holder = mainCamera ? mainCamera->object().parent() : nullptr;
  return holder ? holder->parent() : nullptr;
}

// The background goes along with the camera of this scene.
Routine CinematicView::GetParallaxStuff() {
  co_await EndOfFrame();
  if (!cinematicCamera) co_return;
  BackgroundParallax::mainCamera = cinematicCamera->transform();
  BackgroundParallax::previousCamPos = cinematicCamera->transform().position();
  BackgroundParallax::startParallaxDefined = false;
}

void CinematicView::Frame() {
  if (!mainCamera) FindMainCamera();
}

// ---- to the other camera

void CinematicView::ChangeCameraFollowGizmo() {
  if (!cinematicCamera) return;
  CameraFollow::hero = cinematicCamera->transform();
  CameraFollow::dynamicZoom = false;
  CameraFollow::cinematicSpeedFactor = cinematicSpeedFactor;
  mainCameraFollowingCinematic = true;
}

void CinematicView::Late() {
  if (mainCameraFollowingCinematic && mainCamera && cinematicCamera) FollowCinematicCamera();
}

void CinematicView::FollowCinematicCamera() {
  mainCamera->size = cinematicCamera->size;
  Ref<Object> rig = CameraRig();
  vec2 way = cinematicCamera->transform().position();
  if (!rig || glm::distance(way, vec2(rig->transform().position())) >= kThere) return;
  if (!doNotDisableMainCamera) {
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
void CinematicView::Disabled() {
  if (mainCameraFollowingCinematic) BringMainCameraBack();
}

void CinematicView::BringMainCameraBack() {
  if (mainCamera) {
    mainCamera->SetEnabled(true);
    ShowBackgroundTo(*mainCamera);
  }
  if (cinematicCamera) cinematicCamera->SetEnabled(false);
  CameraFollow::cinematicSpeedFactor = 1;
  CameraFollow::dynamicZoom = true;
  mainCameraFollowingCinematic = false;
}

void CinematicView::ResetCameraCinematics() {
  BringMainCameraBack();
  CameraFollow::hero = resetCameraFollowTransform;
  if (!resetCameraFollowTransform) myClasses::CameraManager::ChangeFocusToHero();
}

// ---- black bars

void CinematicView::EnableCinematicBlacks() { CinematicOverlayCamera::Show(); }
void CinematicView::DisableCinematicBlacks() { CinematicOverlayCamera::Hide(); }
