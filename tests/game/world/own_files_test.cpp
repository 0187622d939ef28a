// What a new machine, monster, place or hidden word needs to be found: no more than a file such as
// this.
#include "game/foundation/special_prefabs.h"
#include "game/words/monster_build_up.h"
#include "game/words/own_word.h"
#include "game/words/word_monster.h"
#include "game/world/hidden_word.h"
#include "game/world/trigger.h"
#include "tests/game/words/word_stage.h"

namespace {

// Called with on true when the word is made and false when it breaks. Each call leaves a line, and
// Take() gives the test those lines in their order.
void Spring(Assets&, bool on, const std::string& word) {
  Happens(on ? "springs at " : "rests after ", word);
}
// An entry at namespace scope is made before the tests run, so none of them has to add it. Its
// name is what a template's assetType has to say.
const Register<ThingKind> kind{{"mattress", {.act = Spring}}};

const Register<TriggerKind> place{
    {"carpet", {.guest = "Player", .act = [](Trigger&) { Happens("the bell rings"); }}}};

const Register<WordMonster> monster{{"pity", {.figure = "pity", .letter = 3, .aside = 2}}};

const Register<HiddenWord> hidden_word{
    {"fern",
     {.begin = [](WorldEasterEggs&, int, const HiddenWord::Letters&) { Happens("fern grows"); },
      .end = [](WorldEasterEggs&, int) { Happens("fern withers"); }}}};

// Takes the letters of the word away as soon as it stands, so the second check in the test finds
// no word and the line comes once.
const Register<OwnWord> own_word{{"hocus", {.stands = [](WordCraft& words, int word) {
                                    Happens("leaves play");
                                    words.RemoveLettersFromWordCraft(word, false, 0, false);
                                  }}}};

using OwnFilesTest = WordStage;

TEST_F(OwnFilesTest, AMachineBringsItsKind) {
  Give("templates/mattress.json", R"({"name": "mattress", "Assets": {"assetType": "mattress"}})");
  WordCraft::ConfigureSegment({"up"}, {Instantiate(Load<Template>("mattress"))}, {});
  Frames(1, 0);
  WordCraft::Letters up = Spell("up", {0, 0});
  words->CheckWordCrafts();
  // One letter 80 away breaks the word, and the next check calls the act with on false.
  Move(*up[0], {80, 0});
  words->CheckWordCrafts();
  EXPECT_EQ(Take(), "springs at up\nrests after up\n");
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(OwnFilesTest, APlaceBringsWhatHappensThere) {
  Give("templates/door.json", R"({"name": "door", "Trigger": {"triggerType": "carpet"}})");
  Ref<Trigger> door = Instantiate(Load<Template>("door"))->Get<Trigger>();
  // The monster isn't the guest that the entry names. The first Player rings the bell, and the
  // second finds the place already used.
  for (const char* who : {"monster", "Player", "Player"}) {
    Ref<Object> guest = MakeObject(who);
    guest->SetTag(who);
    door->TriggerEnter(guest->Add<BoxCollider>());
  }
  EXPECT_EQ(Take(), "the bell rings\n") << "once, and for him alone";
}

TEST_F(OwnFilesTest, AMonsterBringsItsWord) {
  Give("templates/pity.json",
       R"({"name": "pity", "MonsterBuildUp": {"buildUpLetters": ["p", "i", "t", "y"]},
           "children": [{"name": "p"}, {"name": "i"}, {"name": "t"}, {"name": "y"}]})");
  // Spelled before a monster of this name is there to be called: the check leaves its four letters
  // lying, and the same letters make the monster once Create() has run.
  Spell("pity", {20, 0});
  words->CheckWordCrafts();
  EXPECT_FALSE(FindNamed("pity")) << "it doesn't live in this chapter";
  EXPECT_EQ(WordCraft::segmentLetters.size(), 4u);

  auto& monsters = MakeObject("monsters")->Add<SpecialPrefabs>();
  monsters.monsterPrefabs = {Load<Template>("pity")};
  monsters.Create();
  words->CheckWordCrafts();
  ASSERT_EQ(World::destroyOnDeathAdditionalGameObjects.size(), 1);
  // The word begins at 20, and the entry's letter and aside set the monster 5 further right.
  EXPECT_EQ(World::destroyOnDeathAdditionalGameObjects[0]->transform().position().x, 25);
  EXPECT_TRUE(WordCraft::segmentLetters.empty());
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(OwnFilesTest, AHiddenWordBringsWhatItDoes) {
  WordCraft::Letters fern = Spell("fern", {0, 0});
  words->CheckWordCrafts();
  // A second check while the word still stands must not begin it again; the end comes with the
  // moved letter.
  words->CheckWordCrafts();
  Move(*fern[0], {80, 0});
  words->CheckWordCrafts();
  EXPECT_EQ(Take(), "fern grows\nfern withers\n");
}

TEST_F(OwnFilesTest, AWordBringsItsOwnWay) {
  Spell("hocus", {0, 0});
  words->CheckWordCrafts();
  words->CheckWordCrafts();
  EXPECT_EQ(Take(), "leaves play\n");
}

TEST_F(OwnFilesTest, ANameIsKnownOnlyOnce) {
  Register<ThingKind> again{{"mattress", {.act = nullptr}}};
  EXPECT_TRUE(Register<ThingKind>::Find("mattress")->act) << "the first one stays";
  EXPECT_EQ(faults, std::vector<std::string>{"the kind of thing \"mattress\" is entered twice"});

  Give("templates/bed.json", R"({"Assets": {"assetType": "mattres"}})");
  // The doubled name above has already left faults[0], so what this template reports is at 1.
  EXPECT_FALSE(Load<Template>("bed"));
  ASSERT_GT(faults.size(), 1u);
  // Both ends of the list are looked at and not its middle, where kinds entered elsewhere may
  // stand.
  EXPECT_NE(faults[1].find("Assets.assetType: expected one of Boss_Fight, CutRope, "),
            std::string::npos)
      << faults[1];
  EXPECT_NE(faults[1].find(", wcs_as_bools, found \"mattres\""), std::string::npos) << faults[1];
}

}  // namespace
