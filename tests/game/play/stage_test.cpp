// What lies over the play or leads it ends with whoever wanted it.
#include "game/play/stage.h"

#include "engine/graphics/camera.h"
#include "engine/resources/template.h"
#include "engine/ui/image.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/hero/hero_controller.h"
#include "game/input/hud_page.h"
#include "game/ui/mobile_manager.h"
#include "tests/playground.h"

namespace {

// He stands in the workshop, below the HUD and behind bars that are still away.
struct StageTest : Playground {
  StageTest() {
    Engine::Begin({.scene = "hero", .saves = folder_, .headless = true});
    hero = FindTagged("Player")->Get<HeroController>();
    Instantiate(Load<Template>("hud"));
    bars = Instantiate(Load<Template>("camera/bars"))->Get<Camera>();
    Pass(3);  // his letters find together
  }
  ~StageTest() override { Engine::End(); }
  void Pass(float seconds) { Frames(static_cast<int>(seconds * 30), 1 / 30.0f); }
  static bool CanJump() { return Hud::Instance->jumpButton->object().active(); }

  Ref<HeroController> hero;
  Ref<Camera> bars;
};

TEST_F(StageTest, BarsGoWhenHeHasGotUp) {
  CinematicOverlayCamera::Show();
  EXPECT_TRUE(bars->enabled());
  hero->KnockOutHero(1, -1, 0.5f);
  Pass(6);
  EXPECT_FALSE(bars->enabled());
  EXPECT_TRUE(CanJump());
}

TEST_F(StageTest, NoButtonsLieOverBars) {
  Ref<Object> board = MakeObject("board");
  board->Add<HudPage>().holdsTime = false;
  CinematicOverlayCamera::Show();  // the scene takes him from the board
  Destroy(board);
  Pass(1);
  EXPECT_FALSE(CanJump());
  CinematicOverlayCamera::Hide();
  Pass(1);
  EXPECT_TRUE(CanJump());
  CinematicOverlayCamera::Show();  // the next one, while the bars still leave
  Pass(4);
  EXPECT_TRUE(bars->enabled());
  EXPECT_NEAR(bars->object().Child("bars/above")->transform().local_position().y, 6.1f, 0.01f);
  EXPECT_FALSE(CanJump());
}

}  // namespace
