// A word can change the light of the whole picture; once what it woke is gone, so is that light.
#include <gtest/gtest.h>

#include "engine/animation/animator.h"
#include "engine/engine.h"
#include "game/camera/moods.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/world/world_triggers.h"

namespace {

void Pass(float seconds) {
  for (int i = 0; i < seconds * 30; ++i) Walkthrough::Tick();
}
std::string Light() { return Find<Moods>()->light().segment; }

TEST(AtmosphereTest, TheLightOfAWordGoesWithWhatItWoke) {
  World::startSegment = "love";
  Engine::Begin({.scene = "chapter2", .headless = true});
  Pass(1);
  EXPECT_EQ(Light(), "love");
  Ref<Object> hall = FindNamed("hall(Clone)");
  ASSERT_TRUE(hall);
  hall->Get<Animator>()->SetBool("activate", true);
  Pass(1);
  EXPECT_EQ(Light(), "loved");
  Destroy(*hall);
  Pass(0.5f);
  EXPECT_EQ(Light(), "love");
  Engine::End();
}

}  // namespace
