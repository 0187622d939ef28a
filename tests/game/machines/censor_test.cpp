// The eye that strikes out letters, as it is delivered.
#include "game/machines/censor.h"

#include "tests/game/hero/hero_stage.h"

namespace {

// Makes the stage's hero known to World and hangs an open eye at 10, 12, above the letters.
struct CensorTest : HeroStage {
  CensorTest() {
    World::hero = hero->object();
    World::myHeroController = hero;
    eye = Instantiate(Load<Template>("machines/censor"), {10, 12, 0})->Get<Censor>();
    eye->censorActive = true;
  }
  // A letter that was struck out may still be found, so both its presence and its mark count.
  static bool Lives(const char* letter) {
    Ref<LetterBehaviour> found = Find(letter);
    return found && !found->letterDestroyed;
  }
  Ref<Censor> eye;
};

TEST_F(CensorTest, StrikesOutOneAfterTheOther) {
  MakeLetter("a", {9, 1});
  MakeLetter("n", {11.3f, 1});
  Pass(0.2f);
  // Exactly one is gone by now, whichever came first.
  EXPECT_NE(Lives("a"), Lives("n")) << "it takes its time for each";
  Pass(0.4f);
  EXPECT_FALSE(Lives("a") || Lives("n"));
  eye->ActivateCensor(false);
  Pass(2.4f);
  EXPECT_TRUE(Lives("a") && Lives("n")) << "they come back";
}

// A letter that lay there before the eye opened is left alone.
TEST_F(CensorTest, ReadsOnlyWhatComesWhileItIsOpen) {
  eye->ActivateCensor(false);
  MakeLetter("a", {10, 1});
  Pass(0.5f);
  eye->ActivateCensor(true);
  Pass(0.5f);
  EXPECT_TRUE(Lives("a"));
}

// A letter may go in the very moment in which it is struck out.
TEST_F(CensorTest, GoesOnWhenALetterIsTakenAway) {
  Ref<LetterBehaviour> first = MakeLetter("a", {10, 1});
  Pass(0.16f);
  ASSERT_TRUE(first->letterDestroyed);
  // The eye has to get over the loss and still strike out the next letter.
  Destroy(first->originalParent->object());
  Pass(0.3f);
  MakeLetter("n", {10, 1});
  Pass(0.4f);
  EXPECT_FALSE(Lives("n"));
}

TEST_F(CensorTest, TakesWhatHeCarriesOutOfHisHands) {
  MakeLetter("a", {1.8f, 1});
  Pass(0.5f);
  Press("D");
  Pass(0.3f);
  Press("Space");
  Pass(0.2f);
  Press("W");
  Pass(0.6f);
  LetGo("W");
  LetGo("Space");
  // Had he never lifted it, his empty hands at the end would prove nothing.
  ASSERT_TRUE(hero->letterLifted());
  Pass(1.4f);
  LetGo("D");
  Pass(0.3f);
  EXPECT_FALSE(hero->liftedLetter);
  EXPECT_FALSE(Lives("a"));
}

}  // namespace
