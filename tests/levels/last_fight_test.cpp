// The last fight after an hour of somebody who presses whatever is at hand.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "engine/animation/animator.h"
#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/garmr.h"
#include "game/fight/monster_spawner.h"
#include "game/machines/display.h"
#include "game/monsters/doom_monster.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/walkthrough/walkthrough.h"

namespace {

constexpr float kTick = Walkthrough::kTick;
constexpr int kMinute = 60 * 30;
constexpr int kFlies = 3 * 30;  // frames, at most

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
  static void Tap(const char* key) {
    Input::Play(std::string("0 key ") + key + " tap");
    for (int i = 0; i < 20; ++i) Engine::Frame(kTick);
  }

  // For so many minutes, or until it is over.
  template <class F>
  static void PressAnything(int minutes, F is_over) {
    constexpr const char* kKeys[] = {"D", "D", "D",     "A",     "A",     "W",
                                     "W", "S", "Space", "Space", "Return"};
    std::minstd_rand random(1);
    auto any = [&random](int count) { return static_cast<int>(random() / 7 % count); };
    for (int frame = 0; frame < minutes * kMinute && !is_over();) {
      std::string key = kKeys[any(std::size(kKeys))];
      Input::Play("0 key " + key + " down");
      int held = 1 + any(30);
      frame += held;
      while (held-- > 0) Engine::Frame(kTick);
      Input::Play("0 key " + key + " up");
    }
    while (Display::open || WordScrambler::mScramblerActive) Tap("Escape");
  }

  const std::string file_ = std::filesystem::temp_directory_path() /
                            Log::Join("vellix_fight_", static_cast<int>(getpid()));
};

TEST_F(LastFightTest, CanBeWonByWhoFindsNoWord) {
  EXPECT_EQ(Play("push the o until the engine is running\nwin without a word"), "");
  EXPECT_EQ(Log::errors(), 0);
}

TEST_F(LastFightTest, ShowsHimAboveHisThumbsWhereTheLadderEnds) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  World::hero->transform().SetPosition({44, -6});
  for (int frame = 0; frame < 4 * 30; ++frame) Engine::Frame(kTick);
  Camera& camera = *Camera::Main();
  EXPECT_GT(camera.ToViewport(World::hero->transform().position()).y, 0.35f);
  EXPECT_LT(camera.size, 15);
}

TEST_F(LastFightTest, LeadsHimFromHisDarkBoardToTheLever) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  Ref<Object> spark =
      FenrirFight::PreviouslyCreatedInstance()->fenrirAnimator->object().Child("current");
  ASSERT_FALSE(spark->active());
  Tap("Space");
  EXPECT_TRUE(spark->active());
}

TEST_F(LastFightTest, LetsHimSeeItEatAKindWord) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  Camera& camera = *Camera::Main();
  EXPECT_LT(camera.size, 15);
  FenrirFight::PreviouslyCreatedInstance()->EnqueueWordType(
      {"true", FenrirFight::WordType::GOLDEN});
  for (int frame = 0; frame < 3 * 30; ++frame) Engine::Frame(kTick);
  EXPECT_GT(camera.size, 19) << "all of the arena";
  for (int frame = 0; frame < 12 * 30; ++frame) Engine::Frame(kTick);
  EXPECT_LT(camera.size, 15) << "it goes with him again";
}

TEST_F(LastFightTest, LetsAMonsterComeThoughItsCallIsCutShort) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  FenrirFight& fight = *FenrirFight::PreviouslyCreatedInstance();
  fight.SetPhase(2);
  FindAll<SpawnMonstersBossFight>().at(0)->OnTriggerEvent();
  const Animator& hound = *fight.myGarmrController->garmrAnimator;
  for (int frame = 0; frame < 20 * 30 && hound.state() != "calling"; ++frame) Engine::Frame(kTick);
  ASSERT_EQ(hound.state(), "calling");
  fight.myGarmrController->SetGarmrTrigger("throw_letters");
  for (int frame = 0; frame < 30; ++frame) Engine::Frame(kTick);
  EXPECT_TRUE(SpawnMonstersBossFight::AnyOnItsWay());

  FindAll<SpawnMonstersBossFight>().at(0)->Stop();
  for (int frame = 0; frame < 60 * 30; ++frame) Engine::Frame(kTick);
  EXPECT_FALSE(SpawnMonstersBossFight::AnyOnItsWay()) << "or no more letters would fall";
}

TEST_F(LastFightTest, LetsADoomWalkFromItsDoorToItsTube) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  FenrirFight::PreviouslyCreatedInstance()->SetPhase(2);
  SpawnMonstersBossFight& spawner = *FindAll<SpawnMonstersBossFight>().at(0);
  spawner.timeBetweenSpawns = 10;
  spawner.numberOfMonstersRequiredForAttack = 100;
  spawner.OnTriggerEvent();
  float door = spawner.spawnPositionRight->position().x, nearest = door;
  for (int frame = 0; frame < 2 * kMinute && nearest == door; ++frame) {
    Engine::Frame(kTick);
    World::hero->transform().SetPosition({30, 20});
    while (Ref<DoomMonster> doom = Find<DoomMonster>()) {
      if (doom->active()) nearest = doom->transform().position().x;
      Engine::Frame(kTick);
    }
  }
  EXPECT_GT(door - nearest, 15);
  EXPECT_LT(door - nearest, 50);
}

TEST_F(LastFightTest, CanBeWonAfterAnHourOfAnything) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  auto won = []() -> bool { return World::bossFightWon; };
  PressAnything(60, won);
  EXPECT_EQ(Play("win the fight"), "");
  EXPECT_EQ(Log::errors(), 0);
}

TEST_F(LastFightTest, EndsWhateverHeDoesWithTheDot) {
  ASSERT_EQ(Play("push the o until the engine is running\nwin the fight\n"
                 "wait until the maw is dotless"),
            "");
  Ref<Animator> maw = FenrirFight::PreviouslyCreatedInstance()->fenrirAnimator;
  auto thrown = [maw] { return maw->state() != "dotless"; };
  PressAnything(3, thrown);
  if (!thrown()) EXPECT_EQ(Play("throw the fallen letter to 70"), "");
  for (int i = 0; i < kFlies; ++i) Engine::Frame(kTick);
  EXPECT_EQ(maw->state(), "bright");
  EXPECT_EQ(Log::errors(), 0);
}

}  // namespace
