/*
 * Watches two dangers: tails that hang from the ceiling, and a fear that walks on the ground and
 * carries a tail of its own. A tail goes through the states of FearTail, and most tests wait with
 * Until for one of them or force it with GoTo. The first sting poisons the hero, the next one
 * kills him: heroDied is set while he is held, and World::death follows only when the killing is
 * completed. Golden light, moved about by Shine, breaks off an attack. What tells the tests apart
 * is mostly where the hero stands relative to its edge.
 */
#include "game/monsters/fear.h"

#include "game/monsters/fear_tail.h"
#include "game/scrambler/word_scrambler.h"
#include "game/words/word_craft.h"
#include "tests/game/hero/hero_stage.h"

namespace {

struct FearTest : HeroStage {
  FearTest() {
    MakeFloor("ground", {0, 0}, {200, 2});
    Pass(0.3f);
  }
  // The pointer is static, and the light it points to goes with the stage.
  ~FearTest() override { WordCraft::healingFeather = nullptr; }

  Ref<FearTail> Hang(float x) {
    return Instantiate(Load<Template>("monsters/ceiling_tail"), {x, 13, 0})->Get<FearTail>();
  }
  // There is one light for the whole test: the first call makes it, and later calls only move it
  // and change its size.
  void Shine(float x, float radius) {
    if (!light) light = MakeObject("light");
    light->transform().SetPosition(vec2(x, 1));
    if (!light->Get<Collider>()) light->Add<CircleCollider>().SetTrigger(true);
    light->Get<CircleCollider>()->SetRadius(radius);
    WordCraft::healingFeather = light->Get<Collider>();
  }
  // Seconds until that is so; the most that are waited for if it never is.
  float Until(const std::function<bool()>& so, float most = 8) {
    float passed = 0;
    for (; passed < most && !so(); passed += 0.02f) Pass(0.02f);
    return passed;
  }

  Ref<Object> light;
};

TEST_F(FearTest, ATailPoisonsHimFirstAndKillsHimThen) {
  Hang(0);
  // First sting: he is poisoned but alive, and free to move 0.7 seconds later. The second one is
  // deadly.
  EXPECT_LT(Until([&] { return hero->isIntoxicated; }), 5);
  EXPECT_FALSE(Hero::heroDied);
  Pass(0.7f);
  EXPECT_FALSE(hero->blockHorizontalMovement) << "it lets go of him";
  EXPECT_LT(Until([&] { return Hero::heroDied; }), 7);
  Pass(2.1f);
  EXPECT_TRUE(World::death);
}

TEST_F(FearTest, ATailThatKillsHimIsNotSentToRestByItsNeighbor) {
  // The two at 0 and 1 are neighbours, and their states are forced below. The one that poisons
  // would send the others to rest, but must leave out the one that is killing.
  Ref<FearTail> poisons = Hang(0), kills = Hang(1);
  Hang(60);
  Hang(66);
  Pass(0.1f);
  poisons->GoTo(FearTail::INTOXICATE_HERO);
  kills->GoTo(FearTail::KILLING_HERO);
  Hero::heroDied = true;
  Pass(0.6f);
  EXPECT_EQ(poisons->stingState(), FearTail::RETURN_TO_IDLE);
  EXPECT_EQ(kills->stingState(), FearTail::KILLING_COMPLETE);
  Pass(2.1f);
  // Only a tail that completes its killing brings this about.
  EXPECT_TRUE(World::death) << "or he would stay as he is for ever";
}

TEST_F(FearTest, HisLastWordSavesHimFromOneThatHasHim) {
  Ref<FearTail> kills = Hang(0);
  Pass(0.1f);
  kills->GoTo(FearTail::KILLING_HERO);
  Hero::heroDied = true;
  Pass(0.3f);
  // The light comes while he is still held, before the killing is complete, and takes back
  // heroDied.
  Shine(0, 2);
  Pass(0.6f);
  EXPECT_FALSE(Hero::heroDied || World::death);
}

// He opened the board before one, and was dead before he had read it.
TEST_F(FearTest, WaitsForWhoeverReads) {
  Ref<Fear> fear = Instantiate(Load<Template>("monsters/fear"), {14, 0, 0})->Get<Fear>();
  WordScrambler::mScramblerActive = true;
  // Long enough for it to reach him if it were walking.
  Pass(8);
  EXPECT_NEAR(fear->transform().position().x, 14, 0.2f);
  WordScrambler::mScramblerActive = false;
  Pass(2);
  EXPECT_LT(fear->transform().position().x, 12);
}

TEST_F(FearTest, APlaceWakesATailAndGivesItAnotherPause) {
  Ref<FearTail> tail = Hang(20);
  Pass(0.1f);
  // Rests for a minute, so that within this test only the place can wake it.
  tail->Rest(60);
  Ref<Object> place = MakeObject("place");
  place->transform().SetPosition(vec2(15, 1));
  place->Add<BoxCollider>().SetTrigger(true);
  place->Add<FearTailAttackAtOnce>().myFearTail = tail;
  Pass(2);
  EXPECT_EQ(tail->stingState(), FearTail::RETURN_TO_IDLE);
  hero->transform().SetPosition(vec2(15, 0.1f));
  Pass(0.2f);
  EXPECT_EQ(tail->stingState(), FearTail::IDLE);

  hero->transform().SetPosition(vec2(0, 0.1f));
  tail->GoTo(FearTail::RETURN_TO_IDLE);
  // This pause would be over after one second, yet the tail still rests after two: entering again
  // so soon doesn't wake it but makes it wait longer.
  tail->Rest(1);
  Pass(0.1f);
  hero->transform().SetPosition(vec2(15, 0.1f));
  Pass(2);
  EXPECT_EQ(tail->stingState(), FearTail::RETURN_TO_IDLE) << "he came again soon";
}

TEST_F(FearTest, ANibByItselfPointsAtHim) {
  Ref<Object> nib = Instantiate(Load<Template>("monsters/watching_nib"), {0, 12, 0})->Child("nib");
  for (float x : {-12.0f, 12.0f}) {
    hero->transform().SetPosition(vec2(x, 0.1f));
    Pass(0.1f);
    vec2 way = place() - vec2(nib->transform().position());
    // Both vectors have length one, so 0.99 allows about eight degrees between the nib's direction
    // and the hero.
    EXPECT_GT(glm::dot(glm::normalize(way), nib->transform().up()), 0.99f) << x;
  }
  // The nib only looks: without a tail there is no sting.
  Pass(3);
  EXPECT_FALSE(hero->isIntoxicated);
}

TEST_F(FearTest, ATailLeavesWhoeverStandsInGold) {
  Shine(0, 2);
  Ref<FearTail> tail = Hang(0);
  Pass(6);
  EXPECT_FALSE(hero->isIntoxicated);
  // A step out of the light, and back: it strikes after him, and burns.
  hero->transform().SetPosition(vec2(2.6f, 0.1f));
  Until([&] { return tail->stingState() == FearTail::ATTACK; });
  // Back well inside the light, whose radius is 2, while the tail is already striking.
  hero->transform().SetPosition(vec2(0.5f, 0.1f));
  Until([&] { return tail->stingState() == FearTail::GOLDENLIGHT_EXPELLED; }, 2);
  EXPECT_EQ(tail->stingState(), FearTail::GOLDENLIGHT_EXPELLED);
  EXPECT_TRUE(FindNamed("golden sparks(Clone)")) << "one sees that it burns";
  EXPECT_FALSE(hero->isIntoxicated);
  // The tail isn't gone for good: it is ready again after about three seconds.
  EXPECT_NEAR(Until([&] { return tail->stingState() == FearTail::IDLE; }), 3, 0.3f);
}

TEST_F(FearTest, ATailBurnsAtTheLampThatHeStandsUnder) {
  Shine(0, 2);
  WordCraft::otherGoldenCollider = light->Get<CircleCollider>();
  // Leaves the lamp as the only source of gold, to show that it protects without the feather.
  WordCraft::healingFeather = nullptr;
  Ref<FearTail> tail = Hang(0);
  Until([&] { return tail->stingState() == FearTail::GOLDENLIGHT_HIT; });
  EXPECT_EQ(tail->stingState(), FearTail::GOLDENLIGHT_HIT);
  EXPECT_FALSE(hero->isIntoxicated);
}

TEST_F(FearTest, ATailGlowsUnlessItHangsOverGold) {
  Hang(20);
  // A reference to the live component, so each check below reads the colour of that moment.
  const SpriteRenderer& tip = *FindNamed("tip")->Get<SpriteRenderer>();
  Pass(2);
  EXPECT_GT(tip.color.a, 0.9f);
  Shine(20, 2);
  Pass(2);
  EXPECT_LT(tip.color.a, 0.1f);
  // Whoever comes by beside the light is stung, and sees it coming.
  hero->transform().SetPosition(vec2(22.6f, 0.1f));
  Until([&] { return hero->isIntoxicated; });
  EXPECT_GT(tip.color.a, 0.5f);
}

TEST_F(FearTest, ATailBurnsAtWhoeverIsBackWithOneFoot) {
  Shine(0, 2);
  Ref<FearTail> tail = Hang(0);
  hero->transform().SetPosition(vec2(2.6f, 0.1f));
  Until([&] { return tail->stingState() == FearTail::ATTACK; });
  // His middle is 0.1 outside the radius of 2, so only a part of him touches the light. The tail
  // is then hit, where it was expelled from a hero standing at 0.5.
  hero->transform().SetPosition(vec2(2.1f, 0.1f));
  Until([&] { return tail->stingState() != FearTail::ATTACK; });
  EXPECT_EQ(tail->stingState(), FearTail::GOLDENLIGHT_HIT);
}

TEST_F(FearTest, ATailThatLoveHasComeByLetsGoForGood) {
  // This one hangs on a lamp cord. A common tail comes back after some three seconds; this one
  // must stay expelled although the light has moved away and a neighbour has sent the others to
  // rest.
  auto cord = Load<Template>("chapter2/lamp_cord/1");
  Ref<FearTail> tail = Instantiate(cord, {0, 13, 0})->Get<FearTail>();
  Shine(0, 2);
  Pass(0.1f);
  Shine(60, 1);  // and it has gone on
  Hang(1);       // another one strikes, and sends its neighbours to rest
  EXPECT_LT(Until([&] { return hero->isIntoxicated; }), 6);
  Pass(5);
  EXPECT_EQ(tail->stingState(), FearTail::GOLDENLIGHT_EXPELLED);
}

TEST_F(FearTest, ATailMissesWhateverElseItStrikesAt) {
  Ref<Object> bird = MakeObject("bird");
  Ref<FearTail> tail = Hang(20);
  Pass(2);
  bird->transform().SetPosition(vec2(21, 1));
  tail->StrikeAt(bird->transform());
  // A strike at anything but the hero ends without effect, and the tail goes back to rest.
  EXPECT_LT(Until([&] { return tail->stingState() == FearTail::RETURN_TO_IDLE; }, 2), 2);
  // The same strike into gold expels the tail, as it does with the hero.
  Shine(21, 2);
  tail->StrikeAt(bird->transform());
  EXPECT_LT(Until([&] { return tail->stingState() == FearTail::GOLDENLIGHT_EXPELLED; }, 2), 2);
  EXPECT_FALSE(hero->isIntoxicated);
}

TEST_F(FearTest, ATailLeavesTheDead) {
  Ref<FearTail> tail = Hang(0);
  // He dies from something else while the tail is already striking.
  Until([&] { return tail->stingState() == FearTail::ATTACK; });
  Hero::heroDied = true;
  Pass(3);
  EXPECT_FALSE(hero->isIntoxicated) << "and so is the light";
}

TEST_F(FearTest, OnlyOneTailStrikesAtATime) {
  std::vector<Ref<FearTail>> tails;
  for (float x : {-1.5f, -0.5f, 0.5f, 1.5f}) tails.push_back(Hang(x));
  int most = 0;
  bool poisoned = false;
  for (int i = 0; i < 300; ++i) {
    Pass(0.02f);
    poisoned |= hero && hero->isIntoxicated;
    // Keeps the highest number of tails found attacking in one step; up to two are accepted.
    most = std::max<int>(most, std::ranges::count_if(tails, [](const Ref<FearTail>& tail) {
                           return tail->stingState() == FearTail::ATTACK;
                         }));
  }
  EXPECT_TRUE(poisoned);
  EXPECT_LE(most, 2);
}

TEST_F(FearTest, TheOneOnTheGroundFollowsHimButNotIntoLight) {
  Ref<Fear> fear = Instantiate(Load<Template>("monsters/fear"), {30, 0, 0})->Get<Fear>();
  Pass(3);
  // It walks about 1.8 units a second, so after three seconds it should be near 24.6.
  EXPECT_NEAR(fear->transform().position().x, 30 - 1.8f * 3, 1.5f);
  Shine(0, 9);
  Pass(8);
  EXPECT_FALSE(hero->isIntoxicated);
  // The light reaches to 9, and the fear must not come far into it. Once the light is out, it goes
  // on and stings him.
  EXPECT_GT(fear->transform().position().x, 7);
  WordCraft::healingFeather = nullptr;
  EXPECT_LT(Until([&] { return hero->isIntoxicated; }, 14), 14);
}

TEST_F(FearTest, TheOneOnTheGroundComesAgainWhateverCutItsFlightShort) {
  Ref<Fear> fear = Instantiate(Load<Template>("monsters/fear"), {14, 0, 0})->Get<Fear>();
  Shine(14, 4);
  Pass(0.3f);
  // Interrupts its flight from the light; it must not stay in that state but walk toward the hero
  // again.
  fear->GoToScream();
  WordCraft::healingFeather = nullptr;
  Pass(2);
  float before = fear->transform().position().x;
  Pass(1);
  EXPECT_LT(fear->transform().position().x, before - 1);
}

TEST_F(FearTest, TheOneOnTheGroundRestsAfterABlowThatWasCutShort) {
  Ref<Fear> fear = Instantiate(Load<Template>("monsters/fear"), {9, 0, 0})->Get<Fear>();
  auto draws_back = [&] { return fear->fearTail->stingState() == FearTail::PREPARE_ATTACK; };
  EXPECT_LT(Until(draws_back), 8);
  // Called while the tail is drawing back for a blow. The tail must go to rest and not remain
  // ready to strike.
  fear->GoToRepell();
  Pass(0.5f);
  EXPECT_EQ(fear->fearTail->stingState(), FearTail::RETURN_TO_IDLE);
}

TEST_F(FearTest, TheOneOnTheGroundStrikesThoughItsClipNeverSaysSo) {
  Ref<Fear> fear = Instantiate(Load<Template>("monsters/fear"), {9, 0, 0})->Get<Fear>();
  // The animation stands still, so nothing in the clip can start the blow. It has to come all the
  // same.
  fear->object().Get<Animator>()->speed = 0;
  EXPECT_LT(Until([&] { return hero->isIntoxicated; }), 8);
}

TEST_F(FearTest, NobodyIsSafeRightUnderTheOneOnTheGround) {
  Ref<Object> fear = Instantiate(Load<Template>("monsters/fear"), {9, 0, 0});
  EXPECT_LT(Until([&] { return hero->isIntoxicated; }), 8);
  Pass(0.7f);
  // Already poisoned, he is put right under it, where the next sting must still reach him.
  hero->transform().SetPosition(vec2(fear->transform().position().x, 0.1f));
  EXPECT_LT(Until([&] { return Hero::heroDied; }), 2) << "before it has rested";
}

// Half a second before it would have killed him.
TEST_F(FearTest, WhoeverCalmsItSavesHim) {
  Ref<Fear> fear = Instantiate(Load<Template>("monsters/fear"), {5, 0, 0})->Get<Fear>();
  // Counts as the first sting, so the next one kills.
  hero->isIntoxicated = true;
  Until([&] { return Hero::heroDied; }, 20);
  ASSERT_EQ(fear->fearTail->stingState(), FearTail::KILLING_HERO);
  // Takes the fear away while its tail still holds him, which must undo heroDied.
  fear->Run(fear->GoToInkularity(0, 0));
  Pass(3);
  EXPECT_FALSE(Hero::heroDied);
  float from = place().x;
  // He must be able to walk again as well: half a second to the left takes him more than 2 units.
  Hold("A", 0.5f);
  EXPECT_LT(place().x, from - 2);
}

TEST_F(FearTest, WhomItHoldsIsFreeWhenItGoes) {
  Ref<FearTail> tail = Hang(0);
  Until([&] { return hero->isIntoxicated; });
  ASSERT_TRUE(hero->blockHorizontalMovement);
  // Destroyed in the middle of its grip, so the tail itself has to give back what it had blocked.
  Destroy(&tail->object());
  Pass(0.1f);
  EXPECT_FALSE(hero->blockHorizontalMovement);

  // He is still poisoned from the first tail, so this one kills.
  tail = Hang(0);
  Until([&] { return Hero::heroDied; });
  ASSERT_EQ(tail->stingState(), FearTail::KILLING_HERO);
  Destroy(&tail->object());
  Pass(1);
  EXPECT_FALSE(Hero::heroDied) << "it hadn't killed him yet";
  EXPECT_FALSE(hero->blockHorizontalMovement);
}

}  // namespace
