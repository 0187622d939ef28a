// What the game asks of its camera.
#pragma once
#include "engine/graphics/camera.h"

namespace myClasses::CameraManager {

bool ObjectsInView(vec2 wcPosition);  // or so near that a word can be heard
bool ShowsAt(float x, float around);  // something that reaches so far to both sides

// The edges of the view, and halfway there.
float CameraLeftBound();
float CameraRightBound();
float CameraTopBound();
float CameraBottomBound();
float CameraLeftCenterBound();
float CameraTopCenterBound();

void ChangeFocusToHero();
void ResetCinematicCamera();  // ends a cinematic and tints the overlay as it was before

// The overlay of the camera's rig, which is two levels above the camera.
void DestroyMainCameraPaperOverlay();
// Hands the overlay to another camera at the end of the frame; it then glides to its middle.
Routine PassPaperOverlay(Ref<Transform> paperOverlay, Ref<Camera> newCamera);

}  // namespace myClasses::CameraManager
