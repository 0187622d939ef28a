#include "engine/graphics/particles.h"
#include "game/play/menu.h"
#include "tests/playground.h"

namespace {

using CameraWeatherTest = Playground;

// Also in the segment in which the play begins, and not in a hall.
TEST_F(CameraWeatherTest, TheWindGoesAlongWithTheCamera) {
  struct {
    int segment;
    bool blows;
  } places[] = {{4, false}, {6, true}, {7, false}};
  for (const auto& place : places) {
    Menu::startSegment = place.segment;
    Engine::Begin({.scene = "prologue", .saves = folder_, .headless = true});
    Frames(60, 1 / 30.0f);
    EXPECT_EQ(FindNamed("leaves")->Get<ParticleSystem>()->playing(), place.blows) << place.segment;
    Engine::End();
  }
}

}  // namespace
