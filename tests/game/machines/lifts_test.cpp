// What lies below a lift when it comes down.
#include "tests/game/words/letter_stage.h"

namespace {

constexpr float kHigh = 20, kSinks = 3;  // units, a second

class LiftTest : public LetterStage, public testing::WithParamInterface<const char*> {};

TEST_P(LiftTest, PressesNoLetterIntoTheGround) {
  Ref<LetterBehaviour> letter = MakeLetter("u", {0, kAtRest});
  Ref<Object> lift = Instantiate(Load<Template>(GetParam()), {0, kHigh, 0});
  Play(1);
  Ref<Object> cage = FindTagged("moving_ground");
  auto height = [&] { return cage->transform().position().y; };
  // The cage needn't sit at the lift's own origin, so the lift is moved by the cage's distance
  // from 4: a cage at 20 shifts it by -16. Then it sinks until the cage is at 0.
  for (lift->transform().Translate({0, 4 - height()}); height() > 0; Frames(1))
    lift->transform().Translate({0, -kSinks * Time::kStep});
  // An empty reference counts too, as the letter may be gone by now.
  EXPECT_TRUE(!letter || letter->letterDestroyed);
}

INSTANTIATE_TEST_SUITE_P(, LiftTest,
                         testing::Values("prologue/plate", "chapter1/cut_lift",
                                         "chapter2/goods_lift", "chapter2/long_lift",
                                         "machines/lever_platform"),
                         [](const auto& lift) {
                           // GoogleTest allows no slash in a name, so "chapter2/goods_lift"
                           // becomes "goods_lift".
                           std::string name = lift.param;
                           return name.substr(name.find('/') + 1);
                         });

}  // namespace
