// Hands that are too early, too late or too short still get him up.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "game/flow/places.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"
#include "game/world/world_triggers.h"

namespace {

// The parameter is the number of frames a second, so that a climb can't come to depend on one
// frame length. Begin and End enclose a single attempt, and the tests call them anew for each
// moment they try.
class ClimbingTest : public testing::TestWithParam<int> {
 protected:
  void Begin(const std::string& scene) {
    ASSERT_TRUE(Engine::Begin({.scene = scene, .headless = true}));
    for (int i = 0; i < 90 && !World::hero; ++i) Pass(0.03f);
    Pass(1.5f);
    hero_ = FindTagged("Player")->Get<HeroController>();
  }
  void End() {
    // The attempt may end with keys still held. They are let go, and frames run to take that in,
    // before the engine ends, so that the next attempt starts with none pressed.
    Input::Play("0 key A up\n0 key D up\n0 key W up");
    Pass(0.1f);
    Engine::End();
  }
  void Pass(float seconds) {
    for (float left = seconds; left > 0; left -= frame_) Engine::Frame(frame_);
  }

  const float frame_ = 1.0f / static_cast<float>(GetParam());
  Ref<HeroController> hero_;
};
INSTANTIATE_TEST_SUITE_P(FramesASecond, ClimbingTest, testing::Values(30, 60, 144, 240));

// Between the ladder and the edge there is just room enough to fall down again.
TEST_P(ClimbingTest, ATapTakesHimFromALadderOntoTheEdgeBesideIt) {
  for (float moment : {0.3f, 1.26f, 1.32f, 1.62f, 1.68f, 2.04f}) {
    Begin(BeginAt("ridge@34.3"));
    // The second tap of A lasts 0.12 seconds and begins 0.4 after the moment, so 0.3 gives a tap
    // from 0.7 to 0.82.
    Input::Play(Log::Join("0 key A down\n0.15 key A up\n0.3 key W down\n", moment + 0.4f,
                          " key A down\n", moment + 0.52f, " key A up"));
    Pass(4);
    vec3 he = World::segment->transform().ToLocal(hero_->transform().position());
    EXPECT_GT(he.y, -0.1f) << "pushed at " << moment << ", is at " << he.x;
    End();
  }
}

TEST_P(ClimbingTest, UpTakesHimOverAnEdgeFromTheMomentOfTheGripOn) {
  for (float moment : {-0.08f, 0.0f, 0.02f, 0.09f}) {
    Begin("hero");
    hero_->transform().SetPosition(vec2{122, 100});
    Pass(0.5f);
    // The second tap of W lasts 0.08 seconds. A moment of -0.08 puts it from 0.56 to 0.64, and
    // 0.09 from 0.73 to 0.81.
    Input::Play(Log::Join("0 key D down\n0.25 key W down\n0.3 key W up\n", 0.64f + moment,
                          " key W down\n", 0.72f + moment, " key W up\n0.8 key D up"));
    Pass(3);
    EXPECT_GT(hero_->transform().position().y, 104.5f) << moment;
    End();
  }
}

}  // namespace
