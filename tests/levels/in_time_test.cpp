// What strikes in a segment does so with its music.
#include <gtest/gtest.h>

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/engine.h"
#include "engine/object/object.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/world/assets.h"

namespace {

// Ticks a segment with hammers and measures how far their strokes fall from the music's beat.
// Distances are remainders by a bar of 2.4 seconds, so they lie between -1.2 and 1.2, and whole
// bars don't count.
constexpr float kBar = 2.4f, kNotHeard = 0.12f;  // seconds

// How far from its beat the next stroke of that hammer falls, in seconds.
float NextStroke(const char* hammer) {
  Ref<Animator> clips = FindNamed(hammer)->Get<Animator>();
  while (clips->state() == "striking") Walkthrough::Tick();
  while (clips->state() != "striking" || clips->time() * clips->length() < 0.1f)
    Walkthrough::Tick();
  // The second hammer strikes half a bar later. At 13.3 seconds of music it is 13.3 - 1.2 = 12.1,
  // which is 0.1 past five bars and within the 0.12 allowed.
  float beat = std::string(hammer) == "first hammer" ? 0 : kBar / 2;
  return std::remainder(Menu::MusicPlayTime() - beat, kBar);
}

TEST(InTimeTest, HammersStrikeWithTheMusicAndFindBackToIt) {
  World::startSegment = "stop";
  Engine::Begin({.scene = "chapter2", .headless = true});
  for (int i = 0; i < 300; ++i) Walkthrough::Tick();
  EXPECT_NEAR(NextStroke("first hammer"), 0, kNotHeard);
  EXPECT_NEAR(NextStroke("second hammer"), 0, kNotHeard);

  Ref<Animator> aisle = FindNamed("aisle")->Get<Animator>();
  float round = aisle->time() - std::floor(aisle->time());
  EXPECT_NEAR(std::remainder(Menu::MusicPlayTime() - round * kBar, kBar), 0, kNotHeard);

  Ref<Assets> held = FindNamed("first hammer")->Get<Assets>();
  // Holding the hammer for 20 ticks throws it off the beat: the next stroke is clearly out, the
  // one after it in time again.
  held->ActivateAsset(true, "stop", nullptr);
  for (int i = 0; i < 20; ++i) Walkthrough::Tick();
  held->ActivateAsset(false, "stop", nullptr);
  EXPECT_GT(std::abs(NextStroke("first hammer")), 0.3f);
  EXPECT_NEAR(NextStroke("first hammer"), 0, kNotHeard);
  Engine::End();
}

}  // namespace
