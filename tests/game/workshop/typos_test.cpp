// Numbers that slipped, and the sentence that each gets. None of them is ever built: the game would
// take all memory, never end, or fall.
#include "engine/animation/controller.h"
#include "tests/playground.h"

namespace {

using TyposTest = Playground;

// Each row is set as a component into the one object of a level, and the check must refuse it with
// exactly one fault. The fault is compared up to ", found ", so how the wrong value is written out
// stays open.
TEST_F(TyposTest, AreToldWithWhatWasExpected) {
  constexpr std::pair<const char*, const char*> kTypos[] = {
      {R"("BurningPage": {"tall": 10000})", "BurningPage.tall: expected a number from 0 to 1000"},
      {R"("BurningPage": {"tongues": 0})",
       "BurningPage.tongues: expected a number from 0.05 to 10"},
      {R"("Lever": {"resetTime": 4000})", "Lever.resetTime: expected a number from 0 to 600"},
      {R"("Water2D": {"width": 0})", "Water2D.width: expected a number from 0.1 to 2000"},
      {R"("Homecoming": {"count": -1})", "Homecoming.count: expected a number from 0 to 2000"},
      {R"("WrittenWall": {"width": 1e30})", "WrittenWall.width: expected a number from 0 to 1000"},
  };
  Give("project.json", "{}");
  for (auto [typo, sentence] : kTypos) {
    Give("scenes/level.json", Log::Join(R"({"objects": [{"name": "it", )", typo, "}]}"));
    EXPECT_FALSE(Scenes::Check("level"));
    ASSERT_EQ(faults.size(), 1u) << typo;
    // The first row gives: scenes/level.json: objects[0 "it"].BurningPage.tall: expected a number
    // from 0 to 1000, found
    std::string begin = Log::Join("scenes/level.json: objects[0 \"it\"].", sentence, ", found ");
    EXPECT_TRUE(faults[0].starts_with(begin)) << faults[0];
    // Faults gather from check to check, so without this the second row would count two.
    faults.clear();
  }
  Give("scenes/level.json", R"({"objects": [{"Flames": {"tongues": 0.05, "width": 1000}}]})");
  EXPECT_TRUE(Scenes::Check("level")) << "both ends are fine";
}

// A curve names a component and its field, and its value must keep to the range that the table
// above has for BurningPage.tall. Here the found value is compared as well.
TEST_F(TyposTest, ClipsKeepToTheSameLimits) {
  Give("project.json", "{}");
  Give("animations/odd.json", R"({"states": {"a": {"curves": {"BurningPage.tall": 5000}}}})");
  EXPECT_FALSE(Load<Controller>("odd"));
  ASSERT_FALSE(faults.empty());
  EXPECT_EQ(faults[0],
            "animations/odd.json: states.a.curves.BurningPage.tall: expected a number from 0 to "
            "1000, found 5000");
}

TEST_F(TyposTest, ACallThatComesBackToItselfIsStopped) {
  Give("project.json", "{}");
  Give("scenes/level.json",
       R"({"objects": [{"name": "one", "Cue": {"whom": ".", "call": "Give", "first": 0.01}},)"
       R"( {"name": "two"}]})");
  ASSERT_TRUE(Open("level"));
  // The call comes back to its own object, yet three frames must end, and leave one fault and not
  // one for each round.
  Frames(3);
  ASSERT_EQ(faults.size(), 1u);
  EXPECT_EQ(faults[0], "one: Cue.Give: calls Give without end");
}

}  // namespace
