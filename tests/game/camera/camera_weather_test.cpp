#include "engine/graphics/particles.h"
#include "game/play/world.h"
#include "tests/playground.h"

namespace {

using CameraWeatherTest = Playground;

// Also in the segment in which the play begins, and not in a hall.
TEST_F(CameraWeatherTest, TheWindGoesAlongWithTheCamera) {
  struct {
    const char* segment;
    bool blows;
  } places[] = {{"ongine", false}, {"ridge", true}, {"block", false}};
  for (const auto& place : places) {
    World::startSegment = place.segment;
    Engine::Begin({.scene = "prologue", .saves = folder_, .headless = true});
    Frames(60, 1 / 30.0f);
    EXPECT_EQ(FindNamed("leaves")->Get<ParticleSystem>()->playing(), place.blows) << place.segment;
    Engine::End();
  }
}

}  // namespace
