// The last fight after an hour of somebody who presses whatever is at hand.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "game/fight/fenrir_fight.h"
#include "game/hero/hero_controller.h"
#include "game/machines/display.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/walkthrough/walkthrough.h"

namespace {

constexpr float kTick = Walkthrough::kTick;
constexpr int kMinute = 60 * 30;

constexpr const char* kBegins = R"(
push the o until the engine is running
wait until the maw is opening
wait 19)";

// What is left to be done in each phase, from wherever he gets up.
constexpr const char* kPhases[] = {R"(
dodge to the first lever
pull the first lever
dodge to 48)",
                                   R"(
climb down the ladder
dodge to the second lever
pull the second lever
dodge to 43
climb the ladder to 48)",
                                   R"(
dodge to 71.5
climb the ladder to 69
dodge to the third lever
pull the third lever
dodge to 48)"};
constexpr const char* kSays = R"(
deal a good word
wait until the maw is choking
wait 26)";
constexpr const char* kFindsNone = R"(
wait 35
wait until the fallen letter is here
dodge to the fallen letter
push the fallen letter to 85
wait until the maw is choking
dodge to 48
wait 30)";

struct LastFightTest : testing::Test {
  LastFightTest() {
    World::startSegment = "maw";
    Engine::Begin({.scene = "chapter3", .headless = true});
  }
  ~LastFightTest() override {
    Engine::End();
    std::filesystem::remove(file_);
  }

  std::string Play(const std::string& text) {
    std::ofstream(file_) << text;
    return Walkthrough(Walkthrough::Keys).Play(file_);
  }
  // Whatever he dies of, he gets up beside his board, and goes on where he was.
  void Win(const char* at_the_board) {
    Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
    std::string stuck;
    for (int lives = 0; lives < 40 && !World::bossFightWon; ++lives) {
      if (Play("die") != "") continue;
      const char* way = fight->LeverIsPulled() ? "" : kPhases[fight->phase() - 1];
      stuck = Play(std::string(way) + at_the_board);
    }
    EXPECT_TRUE(World::bossFightWon) << "phase " << fight->phase() << ": " << stuck;
    EXPECT_EQ(Log::errors(), 0);
  }
  static void Tap(const char* key) {
    Input::Play(std::string("0 key ") + key + " tap");
    for (int i = 0; i < 20; ++i) Engine::Frame(kTick);
  }

  const std::string file_ = std::filesystem::temp_directory_path() /
                            Log::Join("vellix_fight_", static_cast<int>(getpid()));
};

TEST_F(LastFightTest, CanBeWonByWhoFindsNoWord) {
  ASSERT_EQ(Play(kBegins), "");
  Win(kFindsNone);
}

TEST_F(LastFightTest, CanBeWonAfterAnHourOfAnything) {
  ASSERT_EQ(Play(kBegins), "");
  constexpr const char* kKeys[] = {"D", "D", "D",     "A",     "A",     "W",
                                   "W", "S", "Space", "Space", "Return"};
  std::minstd_rand random(1);
  auto any = [&random](int count) { return static_cast<int>(random() / 7 % count); };
  for (int frame = 0; frame < 60 * kMinute && !World::bossFightWon;) {
    std::string key = kKeys[any(std::size(kKeys))];
    Input::Play("0 key " + key + " down");
    int held = 1 + any(30);
    frame += held;
    while (held-- > 0) Engine::Frame(kTick);
    Input::Play("0 key " + key + " up");
  }
  while (Display::open || WordScrambler::mScramblerActive) Tap("Escape");
  Win(kSays);
}

}  // namespace
