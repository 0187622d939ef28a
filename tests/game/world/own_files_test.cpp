// What a new machine needs to be found: no more than a file such as this one.
#include "tests/game/words/word_stage.h"

namespace {

void Spring(Assets&, bool on, const std::string& word) {
  Happens(on ? "springs at " : "rests after ", word);
}
const Register<ThingKind> kind{{"trampoline", {.act = Spring}}};

using OwnFilesTest = WordStage;

TEST_F(OwnFilesTest, AMachineBringsItsKind) {
  Give("templates/trampoline.json",
       R"({"name": "trampoline", "Assets": {"assetType": "trampoline"}})");
  WordCraft::ConfigureSegment({"up"}, {Instantiate(Load<Template>("trampoline"))}, {});
  WordCraft::Letters up = Spell("up", {0, 0});
  words->CheckWordCrafts();
  Move(*up[0], {80, 0});
  words->CheckWordCrafts();
  EXPECT_EQ(Take(), "springs at up\nrests after up\n");
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(OwnFilesTest, ANameIsKnownOnlyOnce) {
  Register<ThingKind> again{{"trampoline", {.act = nullptr}}};
  EXPECT_TRUE(Register<ThingKind>::Find("trampoline")->act) << "the first one stays";
  EXPECT_EQ(faults, std::vector<std::string>{"the kind of thing \"trampoline\" is entered twice"});

  Give("templates/bed.json", R"({"Assets": {"assetType": "trampolin"}})");
  EXPECT_FALSE(Load<Template>("bed"));
  ASSERT_GT(faults.size(), 1u);
  EXPECT_NE(faults[1].find("Assets.assetType: expected one of Boss_Fight, CutRope, "),
            std::string::npos)
      << faults[1];
  EXPECT_NE(faults[1].find(", trampoline, wcs_as_bools, found \"trampolin\""), std::string::npos)
      << faults[1];
}

}  // namespace
