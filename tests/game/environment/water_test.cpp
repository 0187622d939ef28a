/*
 * Tests a pond made of columns on springs, and what it does to letters, stones, floating marks and
 * the hero. MakeWater puts the resting surface at 0, and the heights in the tests are measured
 * from there. Whether the water is deep enough to dissolve or drown is decided by the static
 * Hero::waterToLow, which some tests switch while something is already in it. Most checks allow a
 * margin, since waves and physics decide the exact value.
 */
#include "game/environment/water.h"

#include "engine/graphics/sprite_renderer.h"
#include "game/environment/buoyancy.h"
#include "tests/game/hero/hero_stage.h"

namespace {

// A pond whose surface lies at 0, in place of the ground there.
Ref<Water2D> MakeWater(float width = 20, float height = 8) {
  // Made inactive so that size and idleFactor are in place before it wakes. The middle lies half
  // the height down: a height of 8 puts it at -4 and the surface at 0.
  Ref<Object> water = InstantiateInactive(Load<Template>("water"), vec3(0, -height / 2, 0));
  water->Get<Water2D>()->width = width;
  water->Get<Water2D>()->height = height;
  water->Get<Water2D>()->idleFactor = 0;
  water->SetActive(true);
  if (Ref<Object> ground = FindNamed("ground")) Destroy(ground);
  return water->Get<Water2D>();
}

struct WaterTest : LetterStage {
  // The flag is static and would stay set for the tests after this one.
  ~WaterTest() override { Hero::waterToLow = false; }

  static float HighestWave(const Water2D& water) {
    float highest = 0;
    // Measures from 0, so it tells the height of waves only while the surface rests there.
    for (float x = -9; x <= 9; x += 0.5f) highest = std::max(highest, std::abs(water.SurfaceAt(x)));
    return highest;
  }
};

TEST_F(WaterTest, APushReachesAsFarAsTheThingIsWide) {
  Ref<Water2D> water = MakeWater(20);
  // Without neighbours, tension and dampening, no column pulls back or passes its motion on, and
  // one frame shows the bare push.
  water->neighbours = 0;
  water->Tension = water->Dampening = {0, 0, 0};
  water->MoveSpring(2, 5);
  water->AplyForceToSprings({-10, 0, 0}, -2, 2, false);  // two units are four columns
  float rest = water->ColumnHeight(0);
  Frames(1, 1 / 30.0f);
  // The push fades as -2 / (i + 1) over the four columns it reaches. Column 2 shows -2 / 3 in
  // spite of the 5 it was given before, so a later push replaces the earlier one.
  const float moved[] = {-2, -1, -2 / 3.0f, -0.5f, 0, 0};
  for (int i = 0; i < 6; ++i) EXPECT_NEAR(water->ColumnHeight(i) - rest, moved[i], 1e-4f) << i;
}

TEST_F(WaterTest, LetsTheLevelsRainEndOnItWhileAClipSaysSo) {
  Ref<Water2D> water = MakeWater();
  auto& rain = MakeObject("rain")->Add<ParticleSystem>();
  rain.lifetime = 3;
  water->rainParticleSystem = rain;
  water->rainParticleLifetime = 0.8f;
  Frames(1);
  EXPECT_EQ(rain.lifetime.most, 3);
  // The flag is turned on only after a frame without it has left the rain's own lifetime alone.
  water->setRainParticleLifetime = true;
  Frames(1);
  EXPECT_EQ(rain.lifetime.most, 0.8f);
}

TEST_F(WaterTest, WavesRunAsFastAtEveryFrameRate) {
  std::vector<float> waves;
  // The first rate gives the waves that the others are compared with, so 30 has to stay in front.
  for (int rate : {30, 15, 120}) {
    Ref<Water2D> water = MakeWater();
    water->AplyForceToSprings({3, 0, 0}, -3, 0.7f, false);
    // Always 0.4 seconds: 12, 6 or 48 frames.
    Frames(rate * 2 / 5, 1 / static_cast<float>(rate));
    for (int column = 0; column < water->columns(); ++column) {
      float height = water->ColumnHeight(column);
      if (rate == 30) waves.push_back(height);
      else EXPECT_NEAR(height, waves[column], 0.08f) << column << " at " << rate;
    }
    Destroy(&water->object());
    Frames(1);
  }
  auto [lowest, highest] = std::minmax_element(waves.begin(), waves.end());
  // Flat water would agree at every rate, so there must be real waves to compare.
  EXPECT_GT(*highest - *lowest, 0.3f);
}

TEST_F(WaterTest, DissolvesALetterOnceAndThrowsUpWaves) {
  Ref<Water2D> water = MakeWater();
  Ref<LetterBehaviour> letter = MakeLetter("m", {4, 3});
  Play(0.2f);
  // The letter is still in the air here, so any higher wave would not be its doing.
  EXPECT_LT(HighestWave(*water), 0.15f);
  Play(0.8f);
  ASSERT_TRUE(letter->letterDestroyed);
  EXPECT_EQ(letter->letterSprite->Get<SpriteRenderer>()->sortingLayer, SortingLayer("Water"));
  EXPECT_GT(HighestWave(*water), 0.2f);
  Play(3.5f);  // the next one has come, and is on its way
  int alive = 0;
  for (const Ref<Letter>& one : FindAll<Letter>())
    alive += one->thisLetter == "m" && !one->letterBehaviour->letterDestroyed;
  // However often the letter's parts touch the water, it may be replaced by one new letter at
  // most.
  EXPECT_LE(alive, 1);
  // The old letter may be destroyed or just switched off; both will do.
  EXPECT_FALSE(letter && letter->active());
}

TEST_F(WaterTest, DissolvesWhatFallsOffARaft) {
  MakeWater();
  Ref<LetterBehaviour> letter = MakeLetter("e", {4, 2});
  letter->object().SetTag(World::movingLetterTag);  // as long as nothing else carries it
  Play(1);
  EXPECT_TRUE(letter->letterDestroyed);
}

TEST_F(WaterTest, LowWaterDissolvesNothing) {
  MakeWater();
  Hero::waterToLow = true;
  Ref<LetterBehaviour> letter = MakeLetter("o", {4, 2});
  Play(1);
  EXPECT_FALSE(letter->letterDestroyed);
  EXPECT_GT(letter->thisRigisbody2D->velocity.y, -2.5f) << "but it sinks slowly";
  // Lifted out by hand, to show that the slowing ends with the water.
  letter->transform().SetPosition(vec2(4, 6));
  Play(0.1f);
  EXPECT_LT(letter->physcisLerpIndex, 1) << "and falls as ever once it is out";
}

TEST_F(WaterTest, WhatLiesInADryBedDissolvesOnceTheWaterIsBack) {
  MakeWater();
  Hero::waterToLow = true;
  Ref<LetterBehaviour> letter = MakeLetter("o", {4, 2});
  Play(1);
  // The letter has been in there all along and does not enter again, so the water must look after
  // what it already holds.
  Hero::waterToLow = false;
  Play(0.2f);
  EXPECT_TRUE(letter->letterDestroyed);
}

TEST_F(WaterTest, WhatFallsInLiesBehindTheInkUntilItIsOut) {
  MakeWater();
  Ref<Object> stone = MakeObject("stone");
  stone->transform().SetPosition(vec2(2, 1.5f));
  stone->Add<Body>();
  stone->Add<CircleCollider>();
  // Two colliders mean two entries. If the second one noted the picture's layer and order again,
  // it would note those of the water, and the picture could not get back to "Assets" and 3.
  stone->Add<BoxCollider>();  // it falls in once all the same
  auto& picture = MakeObject("picture", stone)->Add<SpriteRenderer>();
  picture.sortingLayer = "Assets";
  picture.order = 3;
  Play(1);
  EXPECT_EQ(picture.sortingLayer, SortingLayer("Water"));
  EXPECT_LT(picture.order, 0);
  stone->transform().SetPosition(vec2(2, 9));
  Play(0.1f);
  EXPECT_EQ(picture.sortingLayer, SortingLayer("Assets"));
  EXPECT_EQ(picture.order, 3);
}

TEST_F(WaterTest, MarksFloatAndFollowTheWater) {
  Ref<Water2D> water = MakeWater();
  Ref<Object> dash = Instantiate(Load<Template>("water/marks/dash"), vec3(2, 3, 0));
  Play(6);
  EXPECT_NEAR(dash->transform().position().y, 0, 0.4f);
  // The middle stays at -4, so a surface 2 above it lies at -2.
  water->SetHeight(2);  // from 4 above its middle
  Play(6);
  EXPECT_NEAR(water->SurfaceAt(2), -2, 0.2f);
  EXPECT_NEAR(dash->transform().position().y, -2, 0.4f);
  Destroy(dash);
  Play(0.1f);  // nobody carries it any more
}

using DeepWaterTest = HeroStage;

// The last two fields are what is expected shortly after he has died: his vertical speed and the
// gravityScale of his body.
struct WaterCase {
  const char* name;
  bool draining, filling;
  float speed, gravity;
};
struct DrowningTest : HeroStage, testing::WithParamInterface<WaterCase> {};

TEST_P(DrowningTest, HeSinksUnlessTheWaterItselfMoves) {
  Ref<Water2D> water = MakeWater();
  water->drainingWater = GetParam().draining;
  water->watterFillingUp = GetParam().filling;
  while (!HeroController::heroDied) Pass(0.02f);
  Pass(0.14f);
  EXPECT_NEAR(velocity().y, GetParam().speed, 0.3f);
  // In still water the scale is slightly negative, which pulls him gently up against his sinking;
  // in moving water it is 0.
  EXPECT_FLOAT_EQ(hero->thisRigidBody->gravityScale, GetParam().gravity);
  Pass(2);
  Ref<FloatingObject> head = ::Find<FloatingObject>();
  ASSERT_TRUE(head) << "his O comes up again";
  EXPECT_NEAR(head->transform().position().y, water->SurfaceAt(0), 0.6f);
  EXPECT_FALSE(hero->headSprite->object().active()) << "and he has only one";
}
// The names of the cases come from the function at the end, so a failure says "still" or
// "draining" and not a number.
INSTANTIATE_TEST_SUITE_P(, DrowningTest,
                         testing::Values(WaterCase{"still", false, false, -4.3f, -0.09f},
                                         WaterCase{"draining", true, false, 0, 0},
                                         WaterCase{"filling", false, true, -1, 0}),
                         [](const auto& info) { return std::string(info.param.name); });

TEST_F(DeepWaterTest, WhoStandsInLowWaterDrownsOnceItIsDeepAgain) {
  MakeWater();
  Hero::waterToLow = true;
  Pass(0.5f);
  EXPECT_FALSE(HeroController::heroDied);
  // He has stood in it for half a second and does not enter anew, so the change of the flag alone
  // must be enough to drown him.
  Hero::waterToLow = false;
  Pass(0.1f);
  EXPECT_TRUE(HeroController::heroDied);
}

}  // namespace
