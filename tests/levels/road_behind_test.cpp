// He jumps down into many segments, and can throw a letter back up there, where he gets no more; or
// up the far side of a ditch.
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/engine.h"
#include "engine/physics/physics.h"
#include "game/play/how_he_moves.h"
#include "game/play/story.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/walkthrough/ways.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/world_triggers.h"

// gtest looks for PrintTo in the namespace of the type, so this one has to stay outside the
// unnamed one; the one for Ditch belongs inside.
static void PrintTo(const Way& way, std::ostream* out) { *out << way.segment; }

namespace {

constexpr float kThrows = 6.7f;  // so high
constexpr float kFar = 16;       // behind its beginning he throws nothing any more

void Pass(float seconds) {
  for (; seconds > 0; seconds -= Walkthrough::kTick) Walkthrough::Tick();
}

// The height of the ground at x, measured from the segment. The ray starts 9 above it, so a
// distance of 12 means ground at -3.
float Floor(float x) {
  vec2 above = vec2(World::segment->transform().position()) + vec2(x, 9);
  return 9 - Physics::Ray(above, {0, -1}, 40, World::staticJustGround).distance;
}

// The first edge behind him that he can't climb, if he can throw over it.
float EdgeBehindHim() {
  // The search goes left in half steps from 3 to -16, and the first rise he can't jump ends it. If
  // that is 6.7 or more the answer is NAN, whatever lies beyond.
  for (float x = 3; x > -kFar; x -= 0.5f)
    if (float rise = Floor(x - 0.5f) - Floor(x); rise > HowHeMoves::Get().jumpHeight)
      return rise < kThrows ? x : NAN;
  return NAN;
}

// A loose letter that is laid there.
bool ComesBackFrom(float x) {
  auto loose = std::ranges::find_if(WordCraft::segmentLetters, [](const Ref<Letter>& letter) {
    return letter && !letter->carved() && !letter->letterIsHanging &&
           !letter->letterBehaviour->taken;
  });
  // A segment without a loose letter passes, as there is nothing he could throw.
  if (loose == WordCraft::segmentLetters.end()) return true;
  Ref<LetterBehaviour> letter = (*loose)->letterBehaviour;
  const vec2 up_there = vec2(World::segment->transform().position()) + vec2(x, Floor(x) + 1);
  letter->transform().SetPosition(up_there);
  Pass(2);
  // The Ref is asked first, because the letter may have been destroyed in those two seconds, and
  // that counts as coming back too.
  const bool slid_down = letter && letter->transform().position().y < up_there.y - 2;
  return !letter || letter->letterDestroyed || slid_down;
}

std::vector<Way> Segments() {
  std::vector<Way> all = Way::All();
  // There may be several ways for one segment. Only the one named like its segment stays, so the
  // test names made from it below don't repeat.
  std::erase_if(
      all, [](const Way& way) { return way.name != way.segment || !story::Find(way.segment); });
  return all;
}

class RoadBehindTest : public testing::TestWithParam<Way> {};

TEST_P(RoadBehindTest, KeepsNoLetter) {
  World::startSegment = GetParam().segment;
  Engine::Begin({.scene = GetParam().chapter, .headless = true});
  Pass(3);
  // NAN means there is no such edge. Otherwise the letter is laid 3 beyond it: for an edge at -5,
  // at -8.
  if (float edge = EdgeBehindHim(); !std::isnan(edge))
    EXPECT_TRUE(ComesBackFrom(edge - 3)) << "beyond " << edge;
  Engine::End();
}

struct Ditch {
  const char *chapter, *segment;
  float far_side;
};
void PrintTo(const Ditch& ditch, std::ostream* out) { *out << ditch.segment; }
class DitchTest : public testing::TestWithParam<Ditch> {};

TEST_P(DitchTest, GivesBackWhatHeThrowsOutOfItOnTheFarSide) {
  World::startSegment = GetParam().segment;
  Engine::Begin({.scene = GetParam().chapter, .headless = true});
  Pass(3);
  EXPECT_TRUE(ComesBackFrom(GetParam().far_side));
  Engine::End();
}

INSTANTIATE_TEST_SUITE_P(, DitchTest,
                         testing::Values(Ditch{"chapter1", "lamp", 49},
                                         Ditch{"chapter1", "mend", 49.3f},
                                         Ditch{"chapter2", "hope", 61},
                                         Ditch{"chapter2", "gasp", -40},
                                         Ditch{"chapter3", "mark", 57}),
                         [](const auto& info) { return std::string(info.param.segment); });

INSTANTIATE_TEST_SUITE_P(, RoadBehindTest, testing::ValuesIn(Segments()),
                         [](const auto& info) { return info.param.segment; });

}  // namespace
