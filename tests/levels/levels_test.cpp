// Every segment is played to its end by its walkthrough, as a player would, from where the menu
// would begin it.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/log.h"
#include "game/flow/menu.h"
#include "tests/levels/walkthrough.h"

namespace {

struct Level {
  const char* name;
  int chapter, segment;
};
constexpr Level kLevels[] = {
    {"prologue/go", 0, 0},    {"prologue/journey", 0, 0}, {"prologue/feet", 0, 1},
    {"prologue/up", 0, 2},    {"prologue/down", 0, 3},    {"prologue/ridge", 0, 6},
    {"prologue/block", 0, 7}, {"prologue/leap", 0, 8},
};

class LevelsTest : public testing::TestWithParam<std::tuple<Level, Walkthrough::Device>> {
 protected:
  LevelsTest() {
    Menu::startSegment = std::get<0>(GetParam()).segment;
    Engine::Begin({.scene = "prologue", .saves = folder_, .headless = true});
  }
  ~LevelsTest() override {
    Engine::End();
    std::filesystem::remove_all(folder_);
  }
  const std::string folder_ = std::filesystem::temp_directory_path() /
                              Log::Join("vellix_level_", static_cast<int>(getpid()));
};

TEST_P(LevelsTest, CanBePlayedToItsEnd) {
  auto [level, device] = GetParam();
  EXPECT_EQ(Walkthrough(device).Play(Log::Join("tests/levels/", level.name, ".txt")), "");
  EXPECT_EQ(Log::errors(), 0);
}

std::string NameOf(const testing::TestParamInfo<LevelsTest::ParamType>& info) {
  constexpr const char* kDevices[] = {"_keys", "_pad", "_thumbs"};
  std::string name = std::get<0>(info.param).name;
  return name.substr(name.find('/') + 1) + kDevices[std::get<1>(info.param)];
}

INSTANTIATE_TEST_SUITE_P(Prologue, LevelsTest,
                         testing::Combine(testing::ValuesIn(kLevels),
                                          testing::Values(Walkthrough::Keys, Walkthrough::Pad,
                                                          Walkthrough::Thumbs)),
                         NameOf);

}  // namespace
