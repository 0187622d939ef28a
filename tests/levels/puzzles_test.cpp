// Every puzzle of scenes/puzzles is played as a walkthrough says, up to its middle, where the hero
// dies, and once more.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "game/hero/hero_controller.h"
#include "game/world/world.h"
#include "tests/levels/walkthrough.h"

namespace {

class PuzzlesTest : public testing::TestWithParam<const char*> {
 protected:
  PuzzlesTest() {
    World::startSegment = GetParam();
    Engine::Begin({.scene = "puzzles", .saves = folder_, .headless = true});
  }
  ~PuzzlesTest() override {
    Engine::End();
    std::filesystem::remove_all(folder_);
  }
  const std::string folder_ = std::filesystem::temp_directory_path() /
                              Log::Join("vellix_puzzle_", static_cast<int>(getpid()));
};

TEST_P(PuzzlesTest, CanBeSolvedAgainAfterADeath) {
  std::string text = Log::Join("tests/levels/puzzles/", GetParam(), ".txt");
  EXPECT_EQ(Walkthrough(Walkthrough::Keys).Play(text), "");
  EXPECT_EQ(Log::errors(), 0);
}

class InfinityRoomTest : public PuzzlesTest {
 protected:
  static void Hold(const char* key, const std::function<bool()>& until) {
    Input::Play(Log::Join("0 key ", key, " down"));
    for (int frame = 0; frame < 600 && !until(); ++frame) Engine::Frame(1.0f / 30);
    Input::Play(Log::Join("0 key ", key, " up"));
    ASSERT_TRUE(until());
  }
};

// He has run out of the picture, and doesn't come in on the other side.
TEST_P(InfinityRoomTest, BeginsAnewWhenHeDiesOnTheWayRound) {
  Engine::Frame(0);
  float inside = FindNamed("entrance")->transform().position().x + 3;
  Hold("D", [&] { return World::hero && World::hero->transform().position().x > inside; });
  Hold("A", [] { return World::myHeroController->forceRunning; });
  HeroController::heroDied = true;
  World::myHeroController->Run(World::myHeroController->KillHero("idle"));
  EXPECT_EQ(Walkthrough(Walkthrough::Keys).Play("tests/levels/puzzles/ring.txt"), "");
  EXPECT_EQ(Log::errors(), 0);
}
INSTANTIATE_TEST_SUITE_P(, InfinityRoomTest, testing::Values("ring"));

INSTANTIATE_TEST_SUITE_P(, PuzzlesTest,
                         testing::Values("glow", "end", "rain", "gas", "wake", "keep", "look",
                                         "stage", "ring", "safe", "shaft", "odds", "tear"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
