/*
 * Checks the help a letter gets when it is laid almost where a word needs it. A carved letter
 * stands fixed at 10, a basket waits for words that contain it, and loose letters are put near it
 * by their exact edges. Some tests let time pass and see whether the letters move, others ask
 * WordCraft directly where a letter belongs or on which side a word would be finished. Letters
 * move by themselves only if somebody waits for the word and the hero has touched one of them, so
 * the touch has to come first and last long enough to be noticed.
 */
#include "tests/game/words/letter_stage.h"

namespace {

using NearWordTest = LetterStage;

// He lets it go a hair's breadth too early, or has pulled it out again. What he hasn't touched lies
// as it lies.
TEST_F(NearWordTest, SlipsUpToTheCarvedLetterThatItLacks) {
  Instantiate(Load<Template>("carved/s"), vec3(10, kAtRest, 0));
  std::vector<Ref<LetterBehaviour>> word;
  for (const char* letter : {"c", "a", "t"}) word.push_back(MakeLetter(letter, {-20, kAtRest}));
  Play(0.1f);
  // Lays the row from its end: the last letter stops short of the carved one by the gap, and each
  // one before it overlaps its neighbour by what a word allows. Returns where the last letter is
  // after two seconds, which shows whether the row has moved.
  auto lay = [&](float gap) {
    float end = Find("s")->letterScript->TriggerBounds().min.x - gap;
    // Counts down to 0 inclusive; testing before the decrease keeps the unsigned index from
    // wrapping around.
    for (size_t i = word.size(); i-- > 0; end += WordCraft::allowedWordsLetterDistance) {
      Bounds reach = word[i]->letterScript->TriggerBounds();
      word[i]->transform().Translate({end - reach.max.x, 0});
      end -= reach.size().x;
    }
    Play(2);
    return word.back()->transform().position().x;
  };
  const float apart = lay(0.6f);
  EXPECT_NEAR(lay(0.6f), apart, 0.01f) << "nobody waits for CATS";
  WordCraft::ConfigureSegment({"cats"}, {MakeObject("basket")}, {});
  // The word is wanted now, but he has touched none of its letters, so they stay.
  EXPECT_NEAR(lay(0.6f), apart, 0.01f);
  World::letterBeingTouched = &word[0]->transform();
  Play(0.1f);
  World::letterBeingTouched = nullptr;
  // More than the gap itself, because the letters must also overlap a little to be read as a word.
  EXPECT_GT(lay(0.6f), apart + 0.6f);
  EXPECT_NE(WordCraft::GetHWCI("cats"), -1);
  // A gap of 1.6 is too wide to be closed: the last letter stays 1 further away than with 0.6.
  EXPECT_NEAR(lay(1.6f), apart - 1, 0.01f);
}

// He lays it over the name on the boiler, and means the place before that.
TEST_F(NearWordTest, SlipsOffTheCarvedLetterBesideWhichItBelongs) {
  Ref<Object> carved = Instantiate(Load<Template>("carved/s"), vec3(10, kAtRest, 0));
  // Otherwise the two letters would push each other apart and the loose one could not be laid over
  // it.
  carved->Get<LetterChilds>()->masterLetter->object().SetLayer(World::ignoreCollisions);
  Ref<LetterBehaviour> letter = MakeLetter("a", {-20, kAtRest});
  Play(1.5f);
  // It is laid on the wrong side each time: for "as" half a unit to the right of the carved
  // letter, though it belongs on the left, and for "sa" the other way round. It has to cross over.
  for (const auto& [word, aside] : {std::pair("as", 0.5f), {"sa", -0.5f}}) {
    WordCraft::ConfigureSegment({word}, {MakeObject("basket")}, {});
    letter->transform().SetPosition(vec2(10 + aside, kAtRest));
    Play(1);
    EXPECT_EQ(WordCraft::GetHWCI(word), -1) << "nobody laid it there";
    World::letterBeingTouched = &letter->transform();
    Play(0.1f);
    World::letterBeingTouched = nullptr;
    Play(2);
    EXPECT_NE(WordCraft::GetHWCI(word), -1) << word;
    // Something else is touched last, so that in the next round the letter counts as untouched
    // again.
    World::letterBeingTouched = &MakeObject("nothing")->transform();
    Play(0.1f);
    World::letterBeingTouched = nullptr;
  }
}

// He lays it down there at once, and steps back if he stands too near.
TEST_F(NearWordTest, KnowsWhereALetterBelongsThatHeWouldLayDown) {
  Ref<Object> carved = Instantiate(Load<Template>("carved/s"), vec3(10, kAtRest, 0));
  Ref<LetterBehaviour> letter = MakeLetter("a", {-20, kAtRest});
  Play(1.5f);
  WordCraft::ConfigureSegment({"as"}, {MakeObject("basket")}, {});
  // Asks for the place of the letter when his feet are there. The answer is empty if no fitting
  // place is near, and otherwise the x at which the letter completes the word.
  auto gap = [&](float feet) {
    return WordCraft::GapFor(*letter->letterScript, {feet, 0}, feet + 1.5f);
  };
  ASSERT_TRUE(gap(8));
  EXPECT_FALSE(gap(5) || gap(11.5f)) << "he means another place";
  letter->transform().SetPosition(vec2(*gap(8), kAtRest));
  Play(1);
  EXPECT_NE(WordCraft::GetHWCI("as"), -1);
}

// The board lays a row between him and what it completes.
TEST_F(NearWordTest, IsOnTheSideWhereARowEndsInAWord) {
  Instantiate(Load<Template>("carved/s"), vec3(10, kAtRest, 0));
  Play(1.5f);
  WordCraft::ConfigureSegment({"cats-so"}, {MakeObject("basket")}, {});
  const struct {
    const char* row;
    float x;
    // 1 is to his right, -1 to his left and 0 neither. "ocat" serves on both sides of the carved
    // "s": its end makes "cats" from the left, its beginning makes "so" from the right.
    int side;
  } kCases[] = {{"cat", 5, 1}, {"ocat", 5, 1},   {"cat", 15, 0}, {"so", 5, 0},
                {"o", 15, -1}, {"ocat", 15, -1}, {"cat", -20, 0}};
  for (const auto& c : kCases) {
    vec2 feet(c.x, 0);
    EXPECT_EQ(WordCraft::WhatLacks(c.row, feet).SideOf(feet), c.side) << c.row << " at " << c.x;
  }
  // The row still lacks what is to his left, but SideOf gives 0 for the same place, since "cat"
  // cannot be put before the "s" from there.
  EXPECT_EQ(WordCraft::WhatLacks("cat", {15, 0}).side, -1) << "he is beyond it";
  EXPECT_EQ(WordCraft::WhatLacks("cat", {5, 6}).side, 0) << "it is below him";
}

TEST_F(NearWordTest, ShakesItsHeadWhereAMachineReadsItAndItSaysNothing) {
  Ref<Object> tray = MakeObject("tray");
  BoxCollider& place = tray->Add<BoxCollider>();
  place.SetTrigger(true);
  place.SetSize({8, 4});
  tray->Add(*Type::Named("SaysNothing"));
  WordCraft::ConfigureSegment({"so"}, {MakeObject("basket")}, {});
  auto lay = [](const char* left, const char* right) {
    Ref<LetterBehaviour> first = MakeLetter(left, {-1, kAtRest});
    MakeLetter(right, {0.9f, kAtRest});
    return first->GetAnimator();
  };
  Ref<Animator> says = lay("x", "q");
  Play(0.5f);
  EXPECT_EQ(says->state(), "lying") << "it may go on";
  int times = 0;
  bool shook = false;
  for (int i = 0; i < 60; ++i) {
    Play(0.1f);
    const bool shakes = says->state() == "shaking its head";
    // Counts the beginnings of the movement and not the looks at it, as one shake may last for
    // several of them.
    times += shakes && !shook;
    shook = shakes;
  }
  EXPECT_EQ(times, 1);
}

}  // namespace
