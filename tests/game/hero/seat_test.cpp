/*
 * Leaves the hero on a lift until he sits down, then walks him off and checks that he does not
 * stay seated beside it.
 */
#include "tests/game/hero/hero_stage.h"

namespace {

struct SeatTest : HeroStage {};

TEST_F(SeatTest, WhoeverStaysOnTheLiftSitsDownAndNothingHoldsHim) {
  Instantiate(Load<Template>("chapter3/repeat"), {0, 0, 0});
  Pass(1);
  EXPECT_FALSE(hero->animator->GetBool("rests")) << "he has only just come";
  Pass(2);
  EXPECT_EQ(hero->animator->state(), "rests");
  Hold("D", 0.8f);
  EXPECT_GT(place().x, 4);
  Pass(3);
  EXPECT_FALSE(hero->animator->GetBool("rests")) << "beside it there is nothing to sit on";
}

}  // namespace
