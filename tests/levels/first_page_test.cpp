// The rain begins on an empty page, with a full stop that wakes and is he.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "game/hero/hero_controller.h"
#include "game/play/menu.h"
#include "game/play/world.h"

namespace {

// Begins chapter1 headless at its first segment and steps the frames by hand, to see when the hero
// is free and whether the page is still there. Each test has an engine of its own, which must end
// without a logged error.
constexpr float kTick = 1.0f / 30;

class FirstPageTest : public testing::Test {
 protected:
  FirstPageTest() {
    Menu::startSegment = 0;
    EXPECT_TRUE(Engine::Begin({.scene = "chapter1", .headless = true}));
  }
  ~FirstPageTest() override {
    EXPECT_EQ(Log::errors(), 0);
    Engine::End();
  }
  static void Frames(float seconds) {
    for (; seconds > 0; seconds -= kTick) Engine::Frame(kTick);
  }
  static bool IsHis() {
    return HeroController::Instance() && !HeroController::Instance()->heroAssembling;
  }
  static float UntilHeIsHis() {
    float seconds = 0;
    // Gives up after 20 seconds. A hero who doesn't come then fails the tests' limits of 5 and 1.2
    // seconds instead of holding them up for good.
    for (; !IsHis() && seconds < 20; seconds += kTick) Engine::Frame(kTick);
    return seconds;
  }
  static bool PageIsThere() { return bool(FindNamed("first page(Clone)")); }
};

TEST_F(FirstPageTest, WakesHimAndIsTurnedOverForGood) {
  Frames(1.5f);
  EXPECT_TRUE(PageIsThere() && !IsHis());
  EXPECT_LT(UntilHeIsHis(), 5);
  // The page outlasts his waking, so it gets four more seconds before it has to be gone.
  Frames(4);
  EXPECT_FALSE(PageIsThere());

  HeroController& hero = *HeroController::Instance();
  hero.Run(hero.KillHero({"idle"}));
  Frames(6);
  EXPECT_TRUE(IsHis()) << "he doesn't lie on the page again";
  EXPECT_FALSE(PageIsThere());
}

TEST_F(FirstPageTest, IsShortForWhoPressesAKey) {
  Frames(1.5f);
  Input::Play("0 key D tap");
  EXPECT_LT(UntilHeIsHis(), 1.2f);

  HeroController& hero = *HeroController::Instance();
  hero.Run(hero.KillHero({"idle"}));
  Input::Play("1.2 key D tap");  // and he is back before the land is there
  Frames(6);
  EXPECT_TRUE(IsHis());
}

}  // namespace
