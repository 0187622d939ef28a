// He jumps down into many segments, and can throw a letter back up there, where he gets no more.
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/engine.h"
#include "engine/physics/physics.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/walkthrough/ways.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/world_triggers.h"

static void PrintTo(const Way& way, std::ostream* out) { *out << way.segment; }

namespace {

constexpr float kJumps = 3.2f, kThrows = 6.7f;  // so high
constexpr float kFar = 16;                      // behind its beginning he throws nothing any more

void Pass(float seconds) {
  for (; seconds > 0; seconds -= Walkthrough::kTick) Walkthrough::Tick();
}

float Floor(float x) {
  vec2 above = vec2(World::segment->transform().position()) + vec2(x, 9);
  return 9 - Physics::Ray(above, {0, -1}, 40, World::staticJustGround).distance;
}

// The first edge behind him that he can't climb, if he can throw over it.
float EdgeBehindHim() {
  for (float x = 3; x > -kFar; x -= 0.5f)
    if (float rise = Floor(x - 0.5f) - Floor(x); rise > kJumps) return rise < kThrows ? x : NAN;
  return NAN;
}

std::vector<Way> Segments() {
  std::vector<Way> all = Way::All();
  std::erase_if(all, [](const Way& way) {
    return way.name != way.segment || (way.chapter != "prologue" && !way.chapter.starts_with("ch"));
  });
  return all;
}

class RoadBehindTest : public testing::TestWithParam<Way> {};

TEST_P(RoadBehindTest, KeepsNoLetter) {
  World::startSegment = GetParam().segment;
  Engine::Begin({.scene = GetParam().chapter, .headless = true});
  Pass(3);
  float edge = EdgeBehindHim();
  auto loose = std::ranges::find_if(WordCraft::segmentLetters, [](const Ref<Letter>& letter) {
    return letter && !letter->carved() && !letter->letterIsHanging &&
           !letter->letterBehaviour->taken;
  });
  if (!std::isnan(edge) && loose != WordCraft::segmentLetters.end()) {
    Ref<LetterBehaviour> letter = (*loose)->letterBehaviour;
    vec2 up = vec2(edge - 3, Floor(edge - 3) + 1);
    letter->transform().SetPosition(vec2(World::segment->transform().position()) + up);
    Pass(2);
    EXPECT_TRUE(!letter || letter->letterDestroyed) << "beyond " << edge;
  }
  Engine::End();
}

INSTANTIATE_TEST_SUITE_P(, RoadBehindTest, testing::ValuesIn(Segments()),
                         [](const auto& info) { return info.param.segment; });

}  // namespace
