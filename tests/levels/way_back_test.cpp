// Whoever has just come into a segment may turn round. What carried him there has gone by then: so
// he neither falls to his death, nor to where he doesn't get out any more.
#include <gtest/gtest.h>

#include <cmath>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "game/play/hero.h"
#include "game/play/story.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/walkthrough/ways.h"
#include "game/world/world_triggers.h"

static void PrintTo(const Way& way, std::ostream* out) { *out << way.segment; }

namespace {

constexpr float kBack = 9, kForth = 16;    // seconds
constexpr float kHops = 0.8f, kUp = 0.4f;  // from one to the next, and for so long he jumps
constexpr float kThere = 3;                // units behind the entrance

float Place() {
  return World::hero->transform().position().x - World::segment->transform().position().x;
}

// Until he is there, or dead, or the time is over.
void Hop(const char* key, float seconds, float to) {
  Input::Play(std::string("0 key ") + key + " down");
  float hops = 0;
  for (; seconds > 0 && !Hero::heroDied && Place() < to; seconds -= Walkthrough::kTick) {
    bool jumped = hops < kUp;
    hops = std::fmod(hops + Walkthrough::kTick, kHops);
    if (jumped != (hops < kUp)) Input::Play(jumped ? "0 key W up" : "0 key W down");
    Walkthrough::Tick();
  }
  Input::Play("0 key W up");
  Input::Play(std::string("0 key ") + key + " up");
}

// Behind the last one of a chapter there is no way back.
std::vector<Way> Segments() {
  std::vector<Way> all;
  for (const story::Scene& scene : story::ScenesWithSegments())
    for (const std::string& segment : scene.segments)
      if (segment != scene.segments.back() && story::Find(segment))
        all.push_back(Way::Find(segment));
  return all;
}

class WayBackTest : public testing::TestWithParam<Way> {};

TEST_P(WayBackTest, LeadsBackAgain) {
  World::startSegment = GetParam().segment;
  Engine::Begin({.scene = GetParam().chapter, .headless = true});
  EXPECT_EQ(Walkthrough(Walkthrough::Keys).Play(GetParam().file), "");
  EXPECT_NE(World::segment->object().name(), GetParam().segment);
  Hop("A", kBack, INFINITY);
  EXPECT_FALSE(Hero::heroDied) << "at " << Place();
  Hop("D", kForth, kThere);
  EXPECT_FALSE(Hero::heroDied) << "on his way again, at " << Place();
  EXPECT_GE(Place(), kThere);
  Engine::End();
}

INSTANTIATE_TEST_SUITE_P(, WayBackTest, testing::ValuesIn(Segments()),
                         [](const auto& info) { return info.param.segment; });

}  // namespace
