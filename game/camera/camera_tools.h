// What the game asks of its camera and of the paper overlay before it.
#pragma once
#include "engine/graphics/camera.h"

namespace myClasses::CameraManager {

bool ObjectsInView(vec2 wcPosition);  // or so near that a word can be heard

void ChangeFocusToHero();
void ResetCinematicCamera();  // ends a cinematic and tints the overlay as it was before

// The overlay of the camera's rig, which is two levels above the camera.
void DestroyMainCameraPaperOverlay();
// Hands the overlay to another camera at the end of the frame; it then glides to its middle.
Routine PassPaperOverlay(Ref<Transform> paperOverlay, Ref<Camera> newCamera);

}  // namespace myClasses::CameraManager

namespace myClasses::ColorManager {

// Tints the overlay with a colour of its palette. An opacity from 1 to 255 is kept in the palette:
// it shows from the next change to that colour on.
void ChangeOverlayColor(int colorIndex, int opacityIndex, float colorChangeSpeed);

}  // namespace myClasses::ColorManager
