// Play can begin in the middle of a segment.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/log.h"
#include "game/flow/places.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"
#include "game/world/world_triggers.h"

namespace {

TEST(PlacesTest, LetHimStandOnTheGroundInTheMiddleOfASegment) {
  // The x and y are where he has to stand, measured from the segment, as is the number after the
  // @.
  for (auto [place, x, y] : {std::tuple("ridge@56", 56.0f, 0.0f),
                             {"ridge@40", 40.0f, -11.0f},
                             {"cut@20", 20.0f, 0.0f},
                             {"hate@38", 38.0f, -18.0f}}) {
    SCOPED_TRACE(place);
    ASSERT_TRUE(Engine::Begin({.scene = BeginAt(place), .headless = true}));
    // Up to three seconds for him to appear; without him the lines below would have nothing to
    // ask.
    for (int i = 0; i < 90 && !World::hero; ++i) Engine::Frame(1.0f / 30);
    ASSERT_TRUE(World::hero);
    for (int i = 0; i < 6; ++i) Engine::Frame(1.0f / 30);
    // The view is taken only after he has been there for six frames, and compared two seconds
    // later: the camera has to begin at its height, not glide to it.
    Bounds first = Camera::Main()->view();
    for (int i = 0; i < 60; ++i) Engine::Frame(1.0f / 30);
    vec3 he = World::hero->transform().position();
    vec3 stands = World::segment->transform().ToLocal(he);
    EXPECT_NEAR(stands.x, x, 0.2f);
    EXPECT_NEAR(stands.y, y, 0.2f);
    EXPECT_TRUE(World::myHeroController->heroIsgrounded);
    EXPECT_NEAR(Camera::Main()->view().center().y, first.center().y, 0.5f) << "it moved";
    EXPECT_EQ(Log::errors(), 0);
    Engine::End();
  }
  EXPECT_EQ(BeginAt("ridge@there"), "");
  EXPECT_EQ(BeginAt("nowhere"), "");
}

}  // namespace
