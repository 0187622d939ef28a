// A word can change the light of the whole picture, and so can poison; once that is gone, so is its
// light.
#include <gtest/gtest.h>

#include "engine/animation/animator.h"
#include "engine/engine.h"
#include "engine/graphics/light.h"
#include "engine/resources/scenes.h"
#include "game/camera/moods.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/world/world_triggers.h"

namespace {

// Runs 30 ticks for a second, so half a second is 15 ticks.
void Pass(float seconds) {
  for (int i = 0; i < seconds * 30; ++i) Walkthrough::Tick();
}
// The light is told by the name of the segment it belongs to, so a changed name means that another
// light has taken over.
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
  // The hall goes while its animator is still activated, so nothing switches the light back
  // beforehand.
  Destroy(*hall);
  Pass(0.5f);
  EXPECT_EQ(Light(), "love");
  Engine::End();
}

TEST(AtmosphereTest, WhoLeavesAChapterPoisonedTakesNoGreenLightAlong) {
  World::startSegment = "calm";
  Engine::Begin({.scene = "chapter2", .headless = true});
  Pass(2);
  // A copy, because the ambient light is shared by all scenes and is read again after the next one
  // has loaded.
  const Color light = Light::ambient;
  HeroController::Instance()->InitiateIntoxicationByFear(true);
  Pass(0.5f);
  EXPECT_NE(Light::ambient, light);
  // The same segment again, or the two ambient lights couldn't be compared.
  World::startSegment = "calm";
  Scenes::Load("chapter2");
  Pass(2);
  EXPECT_EQ(Light::ambient, light);
  Engine::End();
}

}  // namespace
