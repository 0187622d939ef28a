// The red land begins with a full stop that he has to walk up to: he isn't it.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "game/hero/hero_controller.h"
#include "game/play/menu.h"

namespace {

constexpr float kTick = 1.0f / 30;
constexpr float kPlace = 4;  // where he is free

class NotHimTest : public testing::Test {
 protected:
  NotHimTest() {
    // Menu::startSegment outlives a single test, so it is set anew before the engine begins.
    Menu::startSegment = 0;
    EXPECT_TRUE(Engine::Begin({.scene = "chapter3", .headless = true}));
    Frames(2);
  }
  ~NotHimTest() override {
    EXPECT_EQ(Log::errors(), 0);
    Engine::End();
  }
  // Counts in seconds, not in frames: Frames(6) is about 180 steps, and the rounding of floats may
  // add one.
  static void Frames(float seconds) {
    for (; seconds > 0; seconds -= kTick) Engine::Frame(kTick);
  }
  static HeroController& hero() { return *HeroController::Instance(); }
  static float x() { return hero().transform().position().x; }
  static bool IsFree() { return !hero().heroAssembling && !hero().blockMovent; }
  // Gives back how long he waited. After 20 seconds it stops, so that a hero who is never freed
  // fails the comparison with 12 or 0.5 instead of hanging the test.
  static float UntilHeIsFree() {
    float seconds = 0;
    for (; !IsFree() && seconds < 20; seconds += kTick) Engine::Frame(kTick);
    return seconds;
  }
  static bool PageIsThere() { return bool(FindNamed("first page(Clone)")); }
};

TEST_F(NotHimTest, LetsHimWalkThereAndShowsHimTheLandOnce) {
  EXPECT_TRUE(PageIsThere() && !IsFree());
  // Below -6, that is ten left of the place he walks to.
  EXPECT_LT(x(), kPlace - 10) << "he is out of the picture";
  EXPECT_LT(UntilHeIsFree(), 12);
  EXPECT_NEAR(x(), kPlace, 0.3f);
  EXPECT_GT(Camera::Main()->size, 12) << "the land is wide";
  Frames(4);
  EXPECT_LT(Camera::Main()->size, 10) << "and then it is his";
  EXPECT_FALSE(PageIsThere());

  // Dying in the same scene mustn't bring the page or the long walk again: six seconds later he is
  // free and stands at kPlace.
  hero().Run(hero().KillHero({"idle"}));
  Frames(6);
  EXPECT_TRUE(IsFree() && !PageIsThere());
  EXPECT_NEAR(x(), kPlace, 0.3f);
}

TEST_F(NotHimTest, IsShortForWhoPressesAKey) {
  Input::Play("0 key W tap");
  EXPECT_LT(UntilHeIsFree(), 0.5f);
  EXPECT_NEAR(x(), kPlace, 0.3f);

  hero().Run(hero().KillHero({"idle"}));
  Input::Play("1.2 key D tap");  // and he is back before the land is there
  Frames(6);
  EXPECT_TRUE(IsFree() && !PageIsThere());
}

}  // namespace
