// The opening ends well, however fast the machine is, and whenever somebody presses a key.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/time/time.h"
#include "game/hero/just_head.h"
#include "game/play/menu.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "tests/empty_folder.h"

namespace {

class OpeningTest : public testing::Test {
 protected:
  ~OpeningTest() override { std::filesystem::remove_all(folder_); }

  void Begin() {
    Menu::startSegment = 0;
    ASSERT_TRUE(Engine::Begin({.scene = "prologue", .saves = folder_, .headless = true}));
  }
  void End() {
    EXPECT_EQ(Log::errors(), 0);
    Engine::End();
  }
  // Null as long as there is no hero, and also when the hero has no JustHead; so it is asked
  // before it is used.
  static Ref<JustHead> Head() { return World::hero ? World::hero->Get<JustHead>() : nullptr; }
  static bool IsHis() { return Head() && !Head()->fallingOfDump; }

  const std::string folder_ = EmptyFolder("opening");
};

TEST_F(OpeningTest, BringsHimToTheWordByHisOwnWay) {
  for (float frames_per_second : {144.0f, 60.0f, 30.0f, 17.0f}) {
    SCOPED_TRACE(frames_per_second);
    Begin();
    vec2 before{0};
    float seconds = 0, highest = 0;
    // What is counted is played time, so the limits of 40 and 27 seconds mean the same at each
    // frame rate.
    for (; !IsHis() && seconds < 40; seconds += 1 / frames_per_second) {
      Engine::Frame(1 / frames_per_second);
      if (!Head()) continue;
      vec2 place = Head()->transform().position();
      // Zero stands for a head not seen yet: its first place has nothing before it to be compared
      // with.
      if (before != vec2(0)) {
        // Two units a frame are 34 a second at 17 frames, so a fast flight passes and a jump
        // straight to the goal doesn't.
        EXPECT_LT(glm::distance(before, place), 2) << "he was put there";
      }
      if (place.x > 8.5f && place.x < 11) highest = std::max(highest, place.y);
      before = place;
    }
    EXPECT_GT(highest, 4) << "he flies over the G";
    EXPECT_NEAR(before.x, 12, 0.3f);
    EXPECT_LT(seconds, 27);
    End();
  }
}

TEST_F(OpeningTest, CanBeSkippedAtAnyMoment) {
  // Thirteen runs, from 2.2 to 22.6 seconds. In the first one the presses come at 2.2, 2.6 and
  // 3.6.
  for (float at = 2.2f; at < 24; at += 1.7f) {
    SCOPED_TRACE(at);
    Begin();
    // Once for the rest of the text, once for its end, once for all that follows.
    Input::Play(Log::Join(at, " key Space tap\n", at + 0.4f, " key Space tap\n", at + 1.4f,
                          " touch 0 tap 900 500"));
    float seconds = 0;
    for (; !IsHis() && seconds < 40; seconds += 0.04f) Engine::Frame(0.04f);
    EXPECT_LT(seconds, at + 8);
    EXPECT_NEAR(World::hero->transform().position().x, 12, 0.3f);
    EXPECT_EQ(FindAll<JustHead>().size(), 1);

    // Forty frames of 0.04 are 1.6 seconds, just enough to play the release at 1.5 too.
    Input::Play("0 key D down\n1.5 key D up");
    for (int i = 0; i < 40; ++i) Engine::Frame(0.04f);
    EXPECT_GT(World::hero->transform().position().x, 15);
    EXPECT_TRUE(Camera::Main()->view().Contains(World::hero->transform().position()));
    End();
  }
}

TEST_F(OpeningTest, WaitsWhileTheMenuIsOpen) {
  Begin();
  // Times on the scene's clock: each round goes on from wherever the last one left it.
  for (float at : {3.0f, 9.0f, 14.0f, 17.0f, 21.0f}) {
    while (Time::scene_now() < at) Engine::Frame(0.04f);
    Stage::still = true;
    Stage::Settle();
    // Compared exactly below: while it is still he mustn't move at all, not even for the key.
    // Without a head both sides are zero.
    vec2 place = Head() ? vec2(Head()->transform().position()) : vec2(0);
    Input::Play("0 key Space tap");
    for (int i = 0; i < 20; ++i) Engine::Frame(0.04f);
    EXPECT_EQ(Head() ? vec2(Head()->transform().position()) : vec2(0), place);
    Stage::still = false;
  }
  for (int i = 0; i < 300 && !IsHis(); ++i) Engine::Frame(0.04f);
  EXPECT_TRUE(IsHis());
  End();
}

}  // namespace
