// How long he lives in gas, and how he notices.
#include "game/camera/overlay.h"
#include "tests/game/hero/hero_stage.h"

namespace {

class BreathTest : public HeroStage {
 protected:
  BreathTest() {
    Ref<Object> paper = MakeObject("paper");
    paper->SetTag("paper_overlay");
    Overlay& overlay = paper->Add<Overlay>();
    sheet = &paper->Add<SpriteRenderer>();
    overlay.SetEnabled(false);  // it would look for a camera
    overlay.effectSpriteRenderer = sheet;
    // The alpha of the first colour, 0.1, is what the tests expect to see again in clear air.
    overlay.predefinedColors = {{1, 1, 1, 0.1f}, {0, 1, 0, 1}, {0, 1, 0, 1}};
    gas = Instantiate(Load<Template>("weather/gas"), vec3(20, 0, 0));
  }
  // The gas moves and he stays: 20 away it doesn't reach him.
  void Enter(bool in) { gas->transform().SetPosition(vec2(in ? 0 : 20, 0)); }
  static int Coughs() {
    int coughs = 0;
    for (const Ref<AudioSource>& voice : FindAll<AudioSource>())
      coughs += voice->object().name().starts_with("cough");
    return coughs;
  }

  SpriteRenderer* sheet;
  Ref<Object> gas;
};

TEST_F(BreathTest, LastsEightSecondsAndComesBackInFreshAir) {
  EXPECT_EQ(Coughs(), 0);
  Enter(true);
  Pass(1.2f);
  EXPECT_EQ(Coughs(), 1) << "he is warned at once";
  // This makes 7 seconds in gas: he lives, but the sheet is nearly opaque.
  Pass(5.8f);
  EXPECT_FALSE(HeroController::heroDied);
  EXPECT_GT(sheet->color.a, 0.8f);
  Enter(false);
  Pass(1.5f);
  EXPECT_NEAR(sheet->color.a, 0.1f, 0.01f);
  Enter(true);
  // Without recovery this would be 7 + 7.5 = 14.5 seconds in gas, far beyond what he can bear. Two
  // more make 9.5 in one go, and he dies.
  Pass(7.5f);
  EXPECT_FALSE(HeroController::heroDied) << "a whole breath again";
  Pass(2);
  EXPECT_TRUE(HeroController::heroDied);

  Destroy(hero->object());
  // The flag is static and outlives the hero, so it is cleared by hand before the next one is
  // made.
  HeroController::heroDied = false;
  MakeHero({-20, 0});
  EXPECT_NEAR(sheet->color.a, 0.1f, 0.01f) << "the next life begins in clear air";
}

}  // namespace
