/*
 * Checks how a tint reaches the overlay sheet and how the sheet changes cameras. Both tests act
 * through static calls and then read the overlay's fields or the sheet's parent, some at once and
 * some after a frame.
 */
#include "game/camera/camera_manager.h"

#include "game/camera/overlay.h"
#include "tests/playground.h"

namespace {

using namespace myClasses;
using CameraToolsTest = Playground;

TEST_F(CameraToolsTest, AnOpacityShowsFromTheNextChangeOn) {
  ColorManager::ChangeOverlayColor(1, 0, 2);  // nobody is there to be tinted
  Ref<Object> sheet = MakeObject("paper");
  sheet->SetTag("paper_overlay");
  Overlay& overlay = MakeObject("sheet", sheet)->Add<Overlay>();
  overlay.predefinedColors = {{1, 1, 1, 1}, {1, 0, 0, 0.2f}};
  // 153 out of 255 is 0.6, yet this call still takes the 0.2 of the chosen colour. The 0.6 shows
  // only with the next call, though that one passes 0.
  ColorManager::ChangeOverlayColor(1, 51 * 3, 2);
  EXPECT_EQ(overlay.overlayColor.a, 0.2f);
  EXPECT_EQ(overlay.colorLerpSpeed, 2);
  ColorManager::ChangeOverlayColor(1, 0, 2);
  EXPECT_EQ(overlay.overlayColor.a, 0.6f);
}

TEST_F(CameraToolsTest, TheOverlayGoesToAnotherCameraAtTheEndOfTheFrame) {
  Ref<Object> rig = MakeObject("rig"), holder = MakeObject("holder", rig);
  Camera& main = MakeObject("camera", holder)->Add<Camera>();
  main.main = true;
  Ref<Object> sheet = MakeObject("paper_overlay", rig);
  Overlay& overlay = sheet->Add<Overlay>();
  overlay.effectSpriteRenderer = sheet->Add<SpriteRenderer>();
  Camera& other = MakeObject("other")->Add<Camera>();
  // The receiving camera runs the handover, and the sheet stays under the rig until a frame has
  // passed.
  other.Run(CameraManager::PassPaperOverlay(sheet->transform(), other));
  EXPECT_EQ(sheet->parent(), rig);
  Frames(1);
  EXPECT_EQ(sheet->parent(), Ref<Object>(other.object()));
  EXPECT_EQ(overlay.myCamera, Ref<Camera>(other));
  EXPECT_TRUE(overlay.lerpToCero);

  sheet->SetParent(rig);
  CameraManager::DestroyMainCameraPaperOverlay();
  Frames(1);
  EXPECT_FALSE(sheet);
}

}  // namespace
