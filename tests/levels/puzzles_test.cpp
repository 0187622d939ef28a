// Every puzzle of scenes/puzzles is played as a walkthrough says, up to its middle, where the hero
// dies, and once more.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/log.h"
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

INSTANTIATE_TEST_SUITE_P(, PuzzlesTest,
                         testing::Values("glow", "end", "rain", "gas", "wake", "keep", "look",
                                         "stage", "ring", "safe", "shaft", "odds", "tear"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
