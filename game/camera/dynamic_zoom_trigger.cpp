/*
 * Hands a pair of zooms, with the x positions of their two marks, to the static fields of
 * CameraFollow when something enters the trigger. The variant that resets itself first saves what
 * stood there, then compares the camera's size in each frame: at `zoomB` it prepares the way back,
 * and at `zoomA` it restores what it saved. It reacts to one entry only, since `triggerActive`
 * isn't set again.
 */
#include "game/camera/dynamic_zoom_trigger.h"

#include "engine/log.h"
#include "engine/resources/proof.h"
#include "game/camera/aspect.h"
#include "game/camera/camera_follow.h"

COMPONENTS(DynamicZoomTrigger, DynamicZoomTrigger_SetReset);

void DynamicZoomTrigger::Check(Proof& proof) {
  proof.Expect(pointA && pointB, "pointB", "two places, each with a zoom");
  proof.Expect(zoomA > 0 && zoomB > 0, "zoomA", "zooms above 0");
  proof.Expect(cameraStartZoom > 0, "cameraStartZoom", "one above 0: the next life begins with it");
}

void DynamicZoomTrigger::Start() {
  if (!useAlternativeValues || !AspectUtility::IsTabletAspect()) return;
  zoomA = altZoomA;
  zoomB = altZoomB;
  cameraStartZoom = altCameraStartZoom;
}

void DynamicZoomTrigger::SetDynamicZoom() const {
  CameraFollow::cameraStartZoom = cameraStartZoom;
  CameraFollow::cameraZoom = {zoomA, zoomB};
  // Both marks must exist by now, which Check demands.
  CameraFollow::zoomPositions = {pointA->position().x, pointB->position().x};
}

void DynamicZoomTrigger_SetReset::Start() { mainCamera = Camera::Main(); }

void DynamicZoomTrigger_SetReset::TriggerEnter(Collider&) {
  if (!triggerActive) return;
  triggerActive = false;
  // These have to be saved before SetDynamicZoom overwrites them.
  originalZoomPoints = CameraFollow::zoomPositions;
  originalZoomValues = CameraFollow::cameraZoom;
  originalStartZoom = CameraFollow::cameraStartZoom;
  thisZoomA = zoomA;
  // With `zoomA` 5 in the scene, `zoomB` 8 and the camera at 6, the way there runs from 6 to 8,
  // and the way back ends at 5.
  if (setZoomADynamically) zoomA = mainCamera->size;
  SetDynamicZoom();
  cameraState = ZOOMING_TO_B;
}

// Blends end exactly at their ends, so reaching one can be seen by its value.
void DynamicZoomTrigger_SetReset::Frame() {
  if (cameraState == ZOOMING_TO_B && mainCamera->size == zoomB) {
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
