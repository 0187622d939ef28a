/*
 * Two letters rest on a written line that is then told to let go; the one near its beginning must
 * sink gently while the other drops ahead of it.
 */
#include "tests/game/words/letter_stage.h"

namespace {

struct WrittenLineTest : LetterStage {};

TEST_F(WrittenLineTest, TakesDownSoftlyWhoeverStandsWhereItBegins) {
  constexpr float kHeight = 20, kHalf = 26;
  Ref<Object> room = Instantiate(Load<Template>("chapter1/endless"), vec3(kHalf, kHeight, 0));
  Ref<LetterBehaviour> here = MakeLetter("o", {1, kHeight + 2}),
                       there = MakeLetter("x", {8, kHeight + 2});
  auto height = [&](const Ref<LetterBehaviour>& letter) {
    // Taking off kAtRest makes a letter that lies on the line read as the line's own height.
    return letter->transform().position().y - kAtRest;
  };
  Play(2);
  EXPECT_NEAR(height(here), kHeight, 0.1f);
  EXPECT_NEAR(height(there), kHeight, 0.1f);

  room->Child("line")->Send("ReleaseRigidBodys");
  Play(2.2f);
  EXPECT_GT(height(here), height(there) + 3);
  EXPECT_LT(height(here), kHeight - 3);
  Play(4);
  EXPECT_LT(height(here), kHeight - 14) << "at last it lets go";
}

}  // namespace
