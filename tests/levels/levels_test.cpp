// Every segment is played to its end by its walkthrough, as a player would, from where the menu
// would begin it.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <random>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/resources/scenes.h"
#include "game/flow/menu.h"
#include "game/world/world.h"
#include "tests/levels/walkthrough.h"

namespace {

struct Level {
  const char* name;
  int chapter, segment;
};
// clang-format off
constexpr Level kLevels[] = {
    {"prologue/go", 0, 0},
    {"prologue/feet", 0, 1},
    {"prologue/up", 0, 2},
    {"prologue/down", 0, 3},
    {"prologue/ongine", 0, 4},
    {"prologue/ongine_the_other_way", 0, 4},
    {"prologue/catwalk", 0, 5},
    {"prologue/ridge", 0, 6},
    {"prologue/ridge_by_mistake", 0, 6},
    {"prologue/block", 0, 7},
    {"prologue/block_by_mistake", 0, 7},
    {"prologue/leap", 0, 8},
    {"prologue/leap_anew", 0, 8},
};
// clang-format on

constexpr float kTick = 1.0f / 30;
constexpr int kMinute = 60 * 30;  // frames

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

std::string Short(const Level& level) {
  std::string name = level.name;
  return name.substr(name.find('/') + 1);
}
std::string NameOf(const testing::TestParamInfo<LevelsTest::ParamType>& info) {
  constexpr const char* kDevices[] = {"_keys", "_pad", "_thumbs"};
  return Short(std::get<0>(info.param)) + kDevices[std::get<1>(info.param)];
}

INSTANTIATE_TEST_SUITE_P(Prologue, LevelsTest,
                         testing::Combine(testing::ValuesIn(kLevels),
                                          testing::Values(Walkthrough::Keys, Walkthrough::Pad,
                                                          Walkthrough::Thumbs)),
                         NameOf);

// Nobody needs the scrambler.
INSTANTIATE_TEST_SUITE_P(ByHand, LevelsTest,
                         testing::Combine(testing::Values(Level{"prologue/catwalk_by_hand", 0, 5}),
                                          testing::Values(Walkthrough::Keys, Walkthrough::Pad)),
                         NameOf);

// He presses whatever is at hand, for a minute.
void PlayWithoutAThought(unsigned seed) {
  constexpr const char* kKeys[] = {"D", "D", "D", "A", "W", "W", "S", "Space", "Space", "Return"};
  std::minstd_rand random(seed);
  auto any = [&random](int count) { return static_cast<int>(random() / 7 % count); };
  for (int frame = 0; frame < kMinute;) {
    std::string key = kKeys[any(std::size(kKeys))];
    Input::Play("0 key " + key + " down");
    int held = 1 + any(30);
    frame += held;
    while (held-- > 0) Engine::Frame(kTick);
    if (any(3) > 0) Input::Play("0 key " + key + " up");
  }
  for (const char* key : kKeys) Input::Play(std::string("0 key ") + key + " up");
  Engine::Frame(kTick);
}

class WandererTest : public testing::TestWithParam<Level> {};

// Whoever has lost his way begins the segment anew, and nothing that he did lives on.
TEST_P(WandererTest, CanBeginAnew) {
  auto [name, chapter, segment] = GetParam();
  for (unsigned seed : {1, 2}) {
    SCOPED_TRACE(seed);
    Menu::startSegment = segment;
    Engine::Begin({.scene = "prologue", .headless = true});
    PlayWithoutAThought(seed);
    EXPECT_TRUE(World::hero || World::death) << "the hero is gone";
    EXPECT_EQ(Log::errors(), 0);
    std::string stuck = "not begun";
    for (int tries = 0; tries < 2 && !stuck.empty(); ++tries) {  // he may be clumsy once
      Menu::startSegment = segment;
      Scenes::Load("prologue");
      for (int i = 0; i < 5; ++i) Engine::Frame(kTick);
      stuck = Walkthrough(Walkthrough::Keys).Play(Log::Join("tests/levels/", name, ".txt"));
    }
    EXPECT_EQ(stuck, "");
    Engine::End();
  }
}

// Mistakes are no way to the end.
std::vector<Level> StraightWays() {
  std::vector<Level> ways(std::begin(kLevels), std::end(kLevels));
  std::erase_if(ways, [](const Level& way) { return Short(way).ends_with("_by_mistake"); });
  return ways;
}

INSTANTIATE_TEST_SUITE_P(Prologue, WandererTest, testing::ValuesIn(StraightWays()),
                         [](const auto& info) { return Short(info.param); });

}  // namespace
