// The way home, opened by itself: how it is left, and what he sees there.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/resources/scenes.h"
#include "engine/sound/audio_source.h"

namespace {

struct EpilogueTest : testing::Test {
  EpilogueTest() { Engine::Begin({.scene = "epilogue", .headless = true}); }
  ~EpilogueTest() override {
    EXPECT_EQ(Log::errors(), 0);
    Engine::End();
  }

  static void Pass(float seconds) {
    for (; seconds > 0; seconds -= kTick) Engine::Frame(kTick);
  }
  static constexpr float kTick = 1.0f / 30;
};

TEST_F(EpilogueTest, IsLeftByWhoeverPressesTwice) {
  for (const char* press : {"0.1 key Space tap", "0.1 touch 0 tap 300 400", "0.1 key Escape tap"}) {
    SCOPED_TRACE(press);
    Input::Play(press);
    Pass(8);
    EXPECT_EQ(Scenes::name(), "epilogue") << "once might be by chance";
  }
  for (int i = 0; i < 20; ++i) {
    Input::Play("0 touch 0 tap 1188 84");  // where he jumped until now, and where the sign comes
    Pass(0.2f);
  }
  Pass(6);
  EXPECT_EQ(Scenes::name(), "epilogue") << "he is still fighting";
  AudioSource& slip = MakeObject("what outlives the scenes")->Add<AudioSource>();
  slip.object().KeepAcrossScenes();
  Input::Play("0.1 key Space tap\n1 touch 0 tap 300 400");
  Pass(5);
  EXPECT_EQ(Scenes::name(), "prologue");
  EXPECT_EQ(slip.volume, 1) << "nobody would turn it up again";
}

}  // namespace
