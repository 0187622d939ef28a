// Whom fire and lightning get hold of, and when.
#include "tests/game/hero/hero_stage.h"

namespace {

class BurningTest : public HeroStage {
 protected:
  static Ref<Transform> Make(const char* thing, float x) {
    return Instantiate(Load<Template>(std::string("weather/") + thing), vec3(x, 0, 0))->transform();
  }
  // The letter lies 12 to the left of the place where he is struck, so each can be reached without
  // the other.
  Ref<LetterBehaviour> letter = MakeLetter("a", {-12, kAtRest});
};

TEST_F(BurningTest, FireTakesLettersAndHim) {
  Make("fire", -12);
  Pass(0.1f);
  EXPECT_TRUE(letter->letterDestroyed);
  EXPECT_TRUE(FindNamed("flare(Clone)")) << "one sees it burn";
  EXPECT_FALSE(HeroController::heroDied);
  Make("fire", 0);
  Pass(0.1f);
  EXPECT_TRUE(HeroController::heroDied);
}

TEST_F(BurningTest, ABurningPageWantsOnlyHim) {
  Ref<Transform> page = Make("burning_page", -20);
  // A hundred steps of 0.1 bring the page from -20 to -10: right across the letter at -12, but
  // still 10 short of him.
  for (int i = 0; i < 100; ++i) {
    page->Translate({0.1f, 0});
    Pass(0.02f);
  }
  EXPECT_FALSE(letter->letterDestroyed) << "it would open the shelter";
  EXPECT_FALSE(HeroController::heroDied);
  page->SetPosition(vec2(0));
  Pass(0.1f);
  EXPECT_TRUE(HeroController::heroDied);
}

TEST_F(BurningTest, LightningGivesHimASecond) {
  Ref<Transform> strike = Make("strike", 0);
  Pass(0.5f);
  // The test sets off the strike itself, so the time counts from here: he lives after 0.9 seconds
  // and is dead after 1.2.
  strike->object().Get<Animator>()->SetTrigger("strike");
  Pass(0.9f);
  EXPECT_FALSE(HeroController::heroDied);
  Pass(0.3f);
  EXPECT_TRUE(HeroController::heroDied);
  EXPECT_FALSE(letter->letterDestroyed);
}

}  // namespace
