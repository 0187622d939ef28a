/*
 * Turns a collider's entry into new settings for the camera. Bounds, pace and zoom go into static
 * fields of CameraFollow, which reads them in its Late step, so nothing here moves the picture
 * itself. What a trigger writes stays until somebody writes over it; only
 * DynamicZoomTrigger_SetReset puts the earlier zoom back, by watching the camera's size in each
 * Frame.
 */
#include "game/camera/camera_triggers.h"

#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/camera/aspect.h"
#include "game/camera/camera_tools.h"
#include "game/camera/parallax.h"
#include "game/foundation/wait.h"
#include "game/world/world_triggers.h"

void CameraBounds::Start() {
  triggerActive = true;
  // At 0 the glide in CameraFollow would get nowhere: a floor raised above the camera would stay
  // at the camera's height.
  if (lerpUpSpeed == 0) lerpUpSpeed = 1;
}

void CameraBounds::Check(Proof& proof) {
  if (!changeCameraBounds) return;
  proof.Expect(camMinMaxY.x <= camMinMaxY.y, "camMinMaxY", "the lower bound before the upper one");
  if (Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>())
    proof.Expect(segment->Shows(transform().position(), camMinMaxY), "camMinMaxY",
                 "bounds that show who stands there");
}

void CameraBounds::TriggerEnter(Collider&) {
  if (!triggerActive) return;
  triggerActive = false;
  if (changeCameraBounds) {
    Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
    // Bounds of 6 and 20 in a segment at height 100 become 106 and 120; without a segment they
    // count as they are.
    vec2 bounds = camMinMaxY + (segment ? segment->transform().position().y : 0);
    CameraFollow::GlideToBoundsYaxe(bounds);
    if (changeRespawnMinMax) CameraFollow::SetRespawnBoundsYaxe(bounds.x, bounds.y);
  }
  if (changeCameraFollowSpeed) CameraFollow::SetPace(cameraFollowSpeed, lerpUpSpeed, lerpDownSpeed);
  if (changeHorizontalBounds) {
    CameraFollow::minX = horizontalMinMaxBounds.x;
    CameraFollow::maxX = horizontalMinMaxBounds.y;
    CameraFollow::CameraBoundsXaxe(CameraFollow::minX, CameraFollow::maxX);
  }
}

void CameraTrigger::Start() {
  mainCamera = Camera::Main();
  myClasses::CameraManager::DestroyMainCameraPaperOverlay();
  Run(myClasses::Wait::CallMethodAtEndFrame("DisableMainCamera", object()));
}

// Needs the mainCamera that Start has kept. The parallax gets the main camera's present place as
// its previous one, so the first difference starts from zero.
void CameraTrigger::TriggerEnter(Collider& other) {
  if (other.object().tag() != "Player") return;
  CameraFollow::hero = other.transform();
  mainCamera->SetEnabled(true);
  cinematicCamera->SetEnabled(false);
  mainCamera->depth = 1;
  BackgroundParallax::mainCamera = mainCamera->transform();
  BackgroundParallax::previousCamPos = mainCamera->transform().position();
  Run(myClasses::CameraManager::PassPaperOverlay(backgroundOverlay, mainCamera));
}

void DynamicZoomTrigger::Check(Proof& proof) {
  proof.Expect(pointA && pointB && pointA->position().x <= pointB->position().x, "pointB",
               "a place to the right of pointA");
  proof.Expect(zoomA > 0 && zoomB > 0, "zoomA", "zooms above 0");
}

void DynamicZoomTrigger::Start() {
  if (!useAlternativeValues || !AspectUtility::IsTabletAspect()) return;
  zoomA = altZoomA;
  zoomB = altZoomB;
  cameraStartZoom = altCameraStartZoom;
}

// Between marks at 100 and 140 with zooms 12 and 20, a camera at 110 is a quarter of the way and
// gets 14. Both points must be set.
void DynamicZoomTrigger::SetDynamicZoom() const {
  CameraFollow::cameraStartZoom = cameraStartZoom;
  CameraFollow::cameraZoom = {zoomA, zoomB};
  CameraFollow::zoomPositions = {pointA->position().x, pointB->position().x};
}

void DynamicZoomTrigger_SetReset::Start() { mainCamera = Camera::Main(); }

void DynamicZoomTrigger_SetReset::TriggerEnter(Collider&) {
  if (!triggerActive) return;
  triggerActive = false;
  // The old values have to be saved before SetDynamicZoom writes over them. Nothing arms
  // triggerActive again, so this happens once.
  originalZoomPoints = CameraFollow::zoomPositions;
  originalZoomValues = CameraFollow::cameraZoom;
  originalStartZoom = CameraFollow::cameraStartZoom;
  thisZoomA = zoomA;
  if (setZoomADynamically) zoomA = mainCamera->size;
  SetDynamicZoom();
  cameraState = ZOOMING_TO_B;
}

// Blends end exactly at their ends, so reaching one can be seen by its value.
void DynamicZoomTrigger_SetReset::Frame() {
  if (cameraState == ZOOMING_TO_B && mainCamera->size == zoomB) {
    // At the second mark the blend gives zoomB whatever the first one says, so the first can
    // change without a jump. Someone who came in at size 9 with a zoomA of 12 sees 9 to 20 on the
    // way there, and 20 to 12 on the way back.
    CameraFollow::cameraZoom.x = zoomA = thisZoomA;
    if (zoomPointAReplacement) CameraFollow::zoomPositions.x = zoomPointAReplacement->position().x;
    cameraState = ZOOMING_TO_A;
  } else if (cameraState == ZOOMING_TO_A && mainCamera->size == zoomA) {
    Log::Game("Reset original Zoom Values");
    CameraFollow::zoomPositions = originalZoomPoints;
    CameraFollow::cameraZoom = originalZoomValues;
    CameraFollow::cameraStartZoom = originalStartZoom;
    cameraState = NOT_ZOOMING;
  }
}

COMPONENTS(CameraBounds, Framing, CameraTrigger, DynamicZoomTrigger, DynamicZoomTrigger_SetReset);
