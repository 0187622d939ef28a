/*
 * Keeps one ScreenManager across all scenes, compares the size of the screen with the last known
 * one in every frame, and raises its event when they differ.
 */
#include "game/flow/screen_manager.h"

#include "engine/object/object.h"

COMPONENTS(ScreenManager);

Ref<ScreenManager> ScreenManager::GetInstance() {
  // The flag stays set for good, so none is made again once the first is gone.
  if (!mInstance && !mHasBeenCreatedOnce) {
    Ref<Object> object = MakeObject("(singleton) ScreenManager");
    object->KeepAcrossScenes();
    object->Add<ScreenManager>();
  }
  return mInstance;
}

void ScreenManager::Create() {
  if (mInstance) return Destroy(object());
  mInstance = this;
  mHasBeenCreatedOnce = true;
  // Noted at once, so the first frame doesn't report a change.
  wanted_ = {Screen::width(), Screen::height()};
}

void ScreenManager::Frame() {
  Screen::Size size{Screen::width(), Screen::height()};
  if (size == wanted_) return;
  wanted_ = size;
  OnResoultionChange();
}
