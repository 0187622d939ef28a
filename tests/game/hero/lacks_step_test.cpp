/*
 * Walks the hero up to walls of different heights and watches whether a letter far behind him
 * fidgets while he jumps there. The animator is sampled throughout the jumps, so a short fidget
 * counts too.
 */
#include "engine/animation/animator.h"
#include "tests/game/hero/hero_stage.h"

namespace {

using LacksStepTest = HeroStage;

TEST_F(LacksStepTest, ALetterOffersItselfBeforeAWallThatIsOneTooHigh) {
  MakeFloor("ground", {0, 0}, {40, 2});
  Ref<LetterBehaviour> t = MakeLetter("t", {-8, 1});
  Pass(1);
  const struct {
    float height;
    int jumps;
    bool offers;
  } kWalls[] = {{4, 1, false}, {4, 2, true}, {6, 2, false}};
  for (const auto& [height, jumps, offers] : kWalls) {
    Ref<Object> wall = MakeFloor("ground", {6, height}, {6, height});
    hero->transform().SetPosition(vec2(1.5f, 0.1f));
    Press("D");
    Pass(0.5f);
    bool offered = false;
    for (int jump = 0; jump < jumps; ++jump) {
      Press("W");
      for (int i = 0; i < 60; ++i, Pass(0.02f)) offered |= t->myAnimator->state() == "fidgeting";
      LetGo("W");
      Pass(0.1f);
    }
    LetGo("D");
    EXPECT_EQ(offered, offers) << height << " high, after " << jumps;
    Destroy(wall);
    // The same t serves for the next wall, and a fidget left over from this one would count there.
    Pass(13);
  }
}

}  // namespace
