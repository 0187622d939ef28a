/*
 * Has the engine play single written instructions, each from a place of its own, and compares the
 * outcome with a table. A row expects either an empty answer and the hero within some bounds, or
 * an answer that contains a certain explanation. Every row begins and ends the engine itself and
 * has its folder emptied and removed.
 */
#include "game/walkthrough/walkthrough.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/engine.h"
#include "game/flow/places.h"
#include "game/play/world.h"
#include "game/world/world_triggers.h"
#include "tests/empty_folder.h"

namespace {

// What a newcomer writes down at first, and what he is told.
struct Told {
  // The name becomes part of the test's name, so it must be unique and made of letters, digits and
  // underscores.
  const char *name, *place, *line;
  const char* answer;      // none: he can do it,
  vec2 least{0}, most{0};  // and stands there then
};
// GoogleTest finds this by its name and prints the line instead of the bytes of the struct.
void PrintTo(const Told& told, std::ostream* out) { *out << told.line; }

class WalkthroughTest : public testing::TestWithParam<Told> {};

TEST_P(WalkthroughTest, DoesItOrSaysWhyNot) {
  const Told& told = GetParam();
  const std::string folder = EmptyFolder("told"), file = folder + "/told.txt";
  // The stream is a temporary and closes at the semicolon, so the text is written before Play
  // reads it.
  std::ofstream(file) << told.line;
  Engine::Begin({.scene = BeginAt(told.place), .saves = folder, .headless = true});
  std::string answer = Walkthrough(Walkthrough::Keys).Play(file);
  // An empty text is found in any answer, so for rows that should succeed the next check is the
  // one that counts.
  EXPECT_NE(answer.find(told.answer), answer.npos) << answer;
  if (!*told.answer) {
    EXPECT_EQ(answer, "");
    vec2 place = World::segment->transform().ToLocal(World::hero->transform().position());
    EXPECT_TRUE((Bounds{told.least, told.most}).Contains(place)) << place.x << ", " << place.y;
  }
  Engine::End();
  std::filesystem::remove_all(folder);
}

INSTANTIATE_TEST_SUITE_P(
    , WalkthroughTest,
    testing::Values(
        Told{"nibs", "catwalk@30", "die of the nibs", "", {10, -1}, {33, 3}},
        Told{"hammer", "fire@18", "die of the hammer", "", {0, -1}, {24, 5}},
        Told{"wrong_danger", "catwalk@30", "die of the footbridge", "catwalk/nibs that killed him"},
        Told{"no_danger", "catwalk@20", "die of boredom", "he lives: there is no \"boredom\""},
        Told{"ladder", "ridge@40", "climb the ladder", "", {20, -0.1f}, {32, 0.5f}},
        Told{"nowhere", "ridge@3", "push the b", "it doesn't say where to"}),
    [](const auto& info) { return info.param.name; });

}  // namespace
