#include "game/words/recall.h"

#include "tests/game/words/letter_stage.h"

namespace {

TEST_F(LetterStage, ATrapTakesWhatLiesOrIsWedgedThereAndNotWhatFallsThrough) {
  Ref<Object> trap = Instantiate(Load<Template>("letter_trap"), vec3(0, 6, 0));
  trap->Get<BoxCollider>()->SetSize({20, 3});
  ASSERT_EQ(LetterTraps().size(), 1u);
  MakeGround("shelf", {-6, 5}, {4, 1});
  Ref<LetterBehaviour> lies = MakeLetter("l", {-6, 7}), falls = MakeLetter("f", {0, 9}),
                       wedged = MakeLetter("w", {6, 6});
  Play(0.1f);
  wedged->thisRigisbody2D->gravityScale = 0;  // as if others held it
  wedged->thisRigisbody2D->velocity = {0, 0};
  wedged->physcisLerpIndex = 1;
  Play(0.7f);
  EXPECT_FALSE(wedged->letterDestroyed) << "it might only fly by";
  Play(0.6f);
  EXPECT_TRUE(wedged->letterDestroyed);
  EXPECT_TRUE(lies->letterDestroyed);
  EXPECT_FALSE(falls->letterDestroyed);
}

}  // namespace
