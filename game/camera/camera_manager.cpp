/*
 * Answers what lies within the main camera's view and moves the camera's focus and paper overlay.
 * The view is read anew from Camera::Main() at each question, so no state is kept here. A
 * CameraTrigger first has the rig's own overlay destroyed, then passes in another once the hero
 * arrives.
 */
#include "game/camera/camera_manager.h"

#include "engine/object/object.h"
#include "game/camera/camera_follow.h"
#include "game/camera/overlay.h"
#include "game/play/stage.h"
#include "game/play/world.h"

namespace myClasses::CameraManager {

constexpr float kEarshot = 23;  // beyond the sides of the view

// The reach comes from the width for both directions: a view 40 wide reaches 20 + 23 = 43, so a
// word 42 above the middle still counts. With no main camera everything does.
bool ObjectsInView(vec2 wcPosition) {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return true;
  Bounds view = camera->view();
  float reach = view.size().x / 2 + kEarshot;
  vec2 away = glm::abs(wcPosition - view.center());
  return away.x < reach && away.y < reach;
}

bool ShowsAt(float x, float around) {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return true;
  const Bounds view = camera->view();
  return view.min.x - around < x && x < view.max.x + around;
}

float CameraLeftBound() { return Camera::Main()->view().min.x; }
float CameraRightBound() { return Camera::Main()->view().max.x; }
float CameraTopBound() { return Camera::Main()->view().max.y; }
float CameraBottomBound() { return Camera::Main()->view().min.y; }
float CameraLeftCenterBound() {
  return (CameraLeftBound() + Camera::Main()->view().center().x) / 2;
}
float CameraTopCenterBound() { return (CameraTopBound() + Camera::Main()->view().center().y) / 2; }

void ChangeFocusToHero() { CameraFollow::hero = World::hero ? &World::hero->transform() : nullptr; }

void ResetCinematicCamera() {
  Stage::shot = false;
  ColorManager::ChangeOverlayColor(0, 0);
}

void DestroyMainCameraPaperOverlay() {
  Ref<Camera> camera = Camera::Main();
  Ref<Object> holder = camera ? camera->object().parent() : nullptr;
  Ref<Object> rig = holder ? holder->parent() : nullptr;
  if (rig) Destroy(rig->Child("paper_overlay"));
}

// The references are taken by value, so the coroutine still has them after the wait, when its
// caller has returned.
Routine PassPaperOverlay(Ref<Transform> paperOverlay, Ref<Camera> newCamera) {
  co_await EndOfFrame();
  paperOverlay->object().SetParent(newCamera->object());
  Ref<Overlay> overlay = paperOverlay->object().GetBelow<Overlay>();
  overlay->myCamera = newCamera;
  overlay->lerpToCero = true;
  overlay->lerpIndex = 0;
}

}  // namespace myClasses::CameraManager
