/*
 * Runs the camera rig from the content folder and checks shakes, the fear effect, the overlay's
 * sheet and the camera's absence under the menu. The fixture loads the rig first; a test with
 * templates of its own then turns the resource root to its folder. Effects are started by calls,
 * messages or fields and read off after Frames() from transforms, colours and flags, several of
 * them static.
 */
#include "engine/graphics/light.h"
#include "engine/resources/template.h"
#include "game/camera/camera_follow.h"
#include "game/camera/main_camera.h"
#include "game/camera/overlay.h"
#include "game/hero/hero_controller.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"
#include "tests/playground.h"

namespace {

constexpr float kFrame = 1 / 30.0f;

// A scene with the camera that every chapter has.
class CameraEffectsTest : public Playground {
 protected:
  CameraEffectsTest() {
    Resources::SetRoot("content");
    Project::Open();
    rig = Instantiate(Load<Template>("camera/rig"), vec3(0, 110, 0));
    main = rig->GetBelow<MainCamera>();
    overlay = rig->GetBelow<Overlay>();
    Frames(1, kFrame);
  }
  // Turns 350 into -10, so that a roll to either side is measured from zero.
  float roll() {
    float angle = main->object().parent()->transform().local_angle();
    return angle > 180 ? angle - 360 : angle;
  }
  // A shake shows as an offset of the camera from its parent. At rest that is exactly zero.
  bool shaken() { return main->transform().local_position() != vec3(0); }

  Ref<Object> rig;
  Ref<MainCamera> main;
  Ref<Overlay> overlay;
};

TEST_F(CameraEffectsTest, AShakeIsFeltTheMoreTheNearerTheHeroIs) {
  Give("templates/drum.json", R"({"name": "drum", "CamShake": {}})");
  Resources::SetRoot(folder_);
  Ref<Object> drum = Instantiate(Load<Template>("drum"));
  World::myHeroController = MakeObject("hero")->Add<HeroController>();
  // The expected counts fit 50 * (1 - d * d / 2000): 50 at the drum, 25 at a squared distance of
  // 1000, and none at 45, whose square is 2025.
  auto frames = [&](float distance) {  // that it lasts; each takes a thousandth off it
    World::myHeroController->transform().SetPosition(vec2(distance, 0));
    drum->Send("ShakeCam", 1.0f);
    int count = 0;
    // The limit ends the loop even if the shake doesn't end.
    for (; count < 100; ++count) {
      Frames(1, kFrame);
      if (!shaken()) break;
    }
    return count;
  };
  EXPECT_NEAR(frames(0), 50, 1);
  EXPECT_NEAR(frames(std::sqrt(1000.0f)), 25, 1);
  EXPECT_EQ(frames(45), 0);
}

TEST_F(CameraEffectsTest, FearRollsTheCameraTintsThePaperAndFrightensLetters) {
  Ref<Object> object = MakeObject("letter");
  object->SetTag("letter");
  object->SetActive(false);
  Ref<LetterBehaviour> letter = object->Add<LetterBehaviour>();
  // Disabled before the object goes active, the behaviour is at no moment enabled on an active
  // object. The effect has to reach it all the same.
  letter->SetEnabled(false);
  object->SetActive(true);
  main->StartStingEffect();
  MainCamera::ShakeCamera(0.1f, 0.01f);
  float widest = 0;
  // Four seconds. A single frame may catch the roll near zero, so the widest one is kept.
  for (int i = 0; i < 120; ++i) {
    Frames(1, kFrame);
    widest = std::max(widest, std::abs(roll()));
    EXPECT_FALSE(shaken()) << "shakes wait until it is over";
  }
  EXPECT_GT(widest, 3);
  EXPECT_LT(widest, 20);
  EXPECT_TRUE(letter->fearEffect);
  EXPECT_EQ(overlay->overlayColor, overlay->predefinedColors[3]);
  EXPECT_TRUE(World::poisonColorEffectActive);

  Light::ambient = {0.2f, 0.4f, 0, 1};
  main->EndStingEffect();
  EXPECT_FALSE(letter->fearEffect);
  EXPECT_EQ(overlay->overlayColor, overlay->predefinedColors[0]);
  // Half a second takes green from 0.4 to 0.2; the 150 frames after it are more than enough for
  // the rest.
  Frames(15, kFrame);
  EXPECT_NEAR(Light::ambient.g, 0.2f, 0.01f) << "half way back to the dark";
  Frames(150, kFrame);
  EXPECT_EQ(Light::ambient, (Color{0, 0, 0, 1}));
  EXPECT_FALSE(World::poisonColorEffectActive);
  EXPECT_EQ(roll(), 0);
}

TEST_F(CameraEffectsTest, TheSheetCoversEveryScreenAtEveryZoom) {
  Ref<Camera> camera = Camera::Main();
  for (float size : {5.0f, 7.0f, 12.0f, 22.0f, 30.0f}) {
    // Both ends of the zoom get the same size, so it stays the same wherever the camera is.
    CameraFollow::cameraZoom = vec2(size);
    CameraFollow::CutTo(CameraFollow::thisTransform->position(), size);
    // Half the width of a screen of 2.25 to 1, as the camera's size is half its height.
    float widest = size * 2.25f;
    for (int i = 0; i < 60; ++i) {
      Frames(1, 0.1f);
      Bounds sheet = overlay->effectSpriteRenderer->bounds();
      vec2 middle = camera->transform().position();
      ASSERT_TRUE(sheet.Contains(middle + vec2(widest, size)) &&
                  sheet.Contains(middle - vec2(widest, size)))
          << "at a size of " << size;
    }
  }
}

TEST_F(CameraEffectsTest, AnotherCamerasSheetGlidesToTheMiddle) {
  Ref<Transform> sheet = overlay->transform();
  sheet->SetLocalPosition(vec2(2, -1));
  // The glide takes a tenth of a second: half the way in the first frame, the rest in the second,
  // when the flag goes off by itself.
  overlay->lerpToCero = true;
  overlay->lerpIndex = 0;
  Frames(1, 0.05f);
  EXPECT_NEAR(sheet->local_position().x, 1, 1e-4f);
  Frames(1, 0.05f);
  EXPECT_EQ(vec2(sheet->local_position()), vec2(0));
  EXPECT_FALSE(overlay->lerpToCero);
}

TEST_F(CameraEffectsTest, TheCameraIsBackAfterALoadUnderTheOpenMenu) {
  Give("templates/eye.json", R"({"name": "eye", "Camera": {}, "ShutoffCameraOnPause": {}})");
  Resources::SetRoot(folder_);
  Menu::menuActive = false;
  Ref<Camera> eye = Instantiate(Load<Template>("eye"))->Get<Camera>();
  // The camera is on only with neither menu nor load. The third row is the moment when the menu
  // has closed but the load still runs.
  struct {
    bool menu, load, seen;
  } moments[] = {
      {true, false, false}, {true, true, false}, {false, true, false}, {false, false, true}};
  for (const auto& moment : moments) {
    Menu::menuActive = moment.menu;
    Menu::menuIsLoading = moment.load;
    Frames(1, kFrame);
    EXPECT_EQ(eye->enabled(), moment.seen);
  }
}

}  // namespace
