// Words as the hero meets them: real letters on the ground, pushed and stood upon.
#include "game/world/assets.h"
#include "tests/game/words/letter_stage.h"

namespace {

constexpr float kApart = 2.45f;  // the letters just touch

struct PushedWordsTest : LetterStage {
  // "sun" is laid with gaps of exactly one letter, at 0, 2.45 and 4.9, and the bell waits for it.
  // The hero is a bare object without a body, so he stays wherever a test puts him, even in the
  // air.
  PushedWordsTest() {
    Ref<Object> bell = MakeObject("bell");
    bell->Add<Assets>();
    WordCraft::ConfigureSegment({"sun"}, {bell}, {});
    float x = 0;
    for (const char* letter : {"s", "u", "n"}) {
      MakeLetter(letter, {x, 1});
      x += kApart;
    }
    World::hero = hero = MakeObject("hero");
    hero->transform().SetPosition(vec2(-9, 1));
  }

  // Where its letters stand, and whether they hold still.
  struct Word {
    std::vector<float> x, overlap;
    std::string still;
  };
  static Word Look() {
    Word word;
    // Throws when no word has been read, so a test that lost its word stops here instead of
    // reading nothing.
    WordCraft::Letters letters = WordCraft::horizontalWordsLetters.at(0);
    for (size_t i = 0; i < letters.size(); ++i) {
      word.x.push_back(letters[i]->masterTransform->position().x);
      // One sign for each letter: = is kinematic, which holds the word still, and ~ is left to
      // physics.
      word.still += letters[i]->letterBehaviour->thisRigisbody2D->kinematic ? '=' : '~';
      if (i > 0)
        word.overlap.push_back(letters[i - 1]->TriggerBounds().max.x -
                               letters[i]->TriggerBounds().min.x);
    }
    return word;
  }
  Ref<Object> hero;
};

TEST_F(PushedWordsTest, LettersKeepTogetherAwayFromTheHeroUnlessAWallIsThere) {
  // Touching is not enough: the triggers of neighbours have to overlap by the distance that a word
  // allows, or the row would soon fall apart into single letters.
  auto expect_together = [](const Word& word) {
    for (float overlap : word.overlap)
      EXPECT_NEAR(overlap, WordCraft::allowedWordsLetterDistance, 0.02f);
  };
  Play(3);
  Word word = Look();
  EXPECT_NEAR(word.x[0], 0, 0.1f) << "the others have come to the first";
  expect_together(word);

  const float last = word.x[2];
  // The wall is 2 wide, so its near side is at last + 1.2, right beside the last letter. That one
  // now keeps its place and the first has to make up the 0.3 it was moved.
  Ref<Object> wall = MakeGround("wall", {last + 2.2f, 1}, {2, 4});
  Ref<Letter> first = WordCraft::horizontalWordsLetters[0][0];
  for (int layer : {int{World::ground}, first->object().layer()}) {  // that only letters meet
    wall->SetLayer(layer);
    first->masterTransform->Translate({-0.3f, 0});
    Play(1);
    word = Look();
    EXPECT_NEAR(word.x[2], last, 0.02f) << "now the first comes to the others";
    expect_together(word);
  }
}

TEST_F(PushedWordsTest, AWordCarriesTheHeroAndCanBePushedAgain) {
  Play(3);
  EXPECT_EQ(Look().still, "~~~");
  // He is placed over the middle letter, and yet all three have to stop, for the word carries him
  // as a whole.
  hero->transform().SetPosition(vec2(Look().x[1], 4));  // about to land on it
  // The word doesn't stop at once: after 0.06 seconds it is still loose, after 0.16 it is held.
  // Letting go is quicker and is done within 0.04.
  Play(0.06f);
  EXPECT_EQ(Look().still, "~~~");
  Play(0.1f);
  EXPECT_EQ(Look().still, "===");
  hero->transform().SetPosition(vec2(-9, 1));
  Play(0.04f);
  EXPECT_EQ(Look().still, "~~~");

  Ref<Letter> u = WordCraft::horizontalWordsLetters[0][1];
  // BrakePushedWord is given no letter, so the touched one has to be known before it is called
  // below.
  World::letterBeingTouched = u->masterTransform;
  for (const Ref<Letter>& letter : WordCraft::horizontalWordsLetters[0])
    letter->letterBehaviour->thisRigisbody2D->velocity = {5, -1};
  // The speed of 5 comes down to 3 and not to 2: the number is the speed that remains, not what is
  // taken off. The fall of -1 is left alone.
  WordCraft::BrakeWord(*u, -3);
  for (const Ref<Letter>& letter : WordCraft::horizontalWordsLetters[0])
    EXPECT_EQ(letter->letterBehaviour->thisRigisbody2D->velocity, vec2(3, -1)) << "it falls on";
  WordCraft::BrakePushedWord();
  for (const Ref<Letter>& letter : WordCraft::horizontalWordsLetters[0])
    EXPECT_EQ(letter->letterBehaviour->thisRigisbody2D->velocity, vec2(0, -1));
}

// Where it may sink away below him, or fall apart.
TEST_F(PushedWordsTest, SomeGroundsLetNoWordCarryHim) {
  Ref<Object> ground = FindNamed("ground");
  Play(3);
  hero->transform().SetPosition(vec2(Look().x[1], 4));
  // "ground" comes twice so that the word is seen to stop again after a ground that would not let
  // it. He stays above it the whole time; the tag alone decides.
  for (const char* tag : {"ground", "crush_ground", "ground", "crush"}) {
    ground->SetTag(tag);
    Play(0.3f);
    // Made a string because two pointers to characters would compare by address.
    EXPECT_EQ(Look().still, tag == std::string("ground") ? "===" : "~~~") << tag;
  }
}

TEST_F(PushedWordsTest, OfTwoWordsOnTopOfEachOtherTheUpperOneCarries) {
  Play(3);
  std::vector<Ref<LetterBehaviour>> upper;
  // The number of letters made so far gives the place of the next: -1, 1.1, 3.2 and 5.3, in a row
  // lying on top of "sun".
  for (const char* letter : {"f", "r", "e", "e"})
    upper.push_back(MakeLetter(letter, {-1 + 2.1f * static_cast<float>(upper.size()), 3.2f}));
  Play(2);
  // Without the upper word the test would say nothing about which of two carries him.
  ASSERT_GE(WordCraft::GetHWCI("free"), 0);
  hero->transform().SetPosition(vec2(upper[1]->transform().position()) + vec2(0.5f, 1.2f));
  Play(0.3f);
  for (const Ref<LetterBehaviour>& letter : upper) EXPECT_TRUE(letter->thisRigisbody2D->kinematic);
}

TEST_F(PushedWordsTest, AWordThatChangesUnderHisFeetStandsStillNoMore) {
  std::vector<Ref<LetterBehaviour>> letters;
  for (const char* letter : {"f", "r", "e", "e"})
    letters.push_back(MakeLetter(letter, {-20 + 2.1f * static_cast<float>(letters.size()), 1}));
  auto still = [&letters] {
    std::string out;
    for (const Ref<LetterBehaviour>& letter : letters)
      out += letter->thisRigisbody2D->kinematic ? '=' : '~';
    return out;
  };
  Play(3);
  hero->transform().SetPosition(vec2(letters[2]->transform().position().x, 3));
  Play(0.3f);
  EXPECT_EQ(still(), "====") << "it is golden, and carries him";
  // "free" becomes "freed" while it is held. The four letters were stopped on behalf of a word
  // that is gone, so they must be set free although he is still above them.
  MakeLetter("d", {letters[3]->transform().position().x + 2.2f, 1});  // that he has laid down
  Play(1);
  ASSERT_GE(WordCraft::GetHWCI("freed"), 0);
  EXPECT_EQ(still(), "~~~~");
}

TEST_F(PushedWordsTest, ALetterDiesWhereItStands) {
  Play(3);
  Ref<LetterBehaviour> u = Find("u");
  u->DestroyLetter(2, "smash");
  // Long enough for a letter without support to fall far, while it is already breaking.
  Play(1.4f);
  EXPECT_NEAR(u->transform().position().y, kAtRest, 0.02f) << "it doesn't fall through the ground";
}

TEST_F(PushedWordsTest, ALetterMayVanishFromAWord) {
  Play(3);
  // The whole letter goes with its parent, without the usual breaking. The words must drop it by
  // themselves, and "s" and "n" alone make none.
  Destroy(Find("u")->originalParent->object());
  Play(0.5f);
  EXPECT_EQ(WordCraft::horizontalWordCrafts.size(), 0u);
}

}  // namespace
