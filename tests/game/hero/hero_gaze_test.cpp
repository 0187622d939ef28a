/*
 * Counts, in a hundred samples a tenth of a second apart, how often the hero's pupil is turned
 * back: more than thirty while the needed u lies behind him, under fifteen once it is destroyed.
 */
#include "tests/game/hero/hero_stage.h"

namespace {

using HeroGazeTest = HeroStage;

TEST_F(HeroGazeTest, FindsTheLetterThatAWordStillNeeds) {
  WordCraft::ConfigureSegment({"up"}, {}, {});
  MakeLetter("x", {4, 1});
  Ref<LetterBehaviour> u = MakeLetter("u", {-8, 1});
  Ref<Transform> pupil = hero->headSprite->object().Child("pupil")->transform();
  auto looks_back = [&] {  // so many tenths of ten seconds
    int tenths = 0;
    for (int i = 0; i < 100; ++i, Pass(0.1f)) tenths += pupil->local_position().x < -0.09f;
    return tenths;
  };
  EXPECT_GT(looks_back(), 30);
  Destroy(u->originalParent->object());
  EXPECT_LT(looks_back(), 15) << "only over his shoulder, now and then";
}

}  // namespace
