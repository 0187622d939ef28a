// Whoever looks over the edge where a road ends may still turn back. What he came by has to be
// there.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "game/play/world.h"
#include "game/world/world_triggers.h"

TEST(BrinkTest, BelongsToTheRoadThatEndsThere) {
  constexpr vec2 kUpOnTheRoad{0.2f, 6.1f};  // from where the next one begins
  World::startSegment = "up";
  Engine::Begin({.scene = "prologue", .headless = true});
  for (int i = 0; i < 150; ++i) Engine::Frame(1 / 30.0f);
  Ref<WorldTriggers> up = World::segment;
  ASSERT_TRUE(World::hero);
  World::hero->transform().SetPosition(vec2(up->exit_position()) + kUpOnTheRoad);
  for (int i = 0; i < 15; ++i) Engine::Frame(1 / 30.0f);
  EXPECT_GT(World::hero->transform().position().y, up->exit_position().y + 5) << "he has fallen";
  EXPECT_EQ(World::segment, up);
  Engine::End();
}
