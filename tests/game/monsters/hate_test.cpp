/*
 * Sets a HateMonster on the hero from a chosen distance and checks how it hunts, what distracts
 * it, and what drives it off or kills it. The fixture lays a long floor; tests wake the monster on
 * it and may add golden light, letters, stones or a platform that it can't reach. Many tests step
 * in ticks of 0.02 s until a state or flag shows up, so that what follows is timed from that
 * moment. Static state such as the healing feather outlives a test and has to be put back.
 */
#include "game/monsters/hate_monster.h"

#include "engine/sound/audio_source.h"
#include "game/play/game_flow.h"
#include "game/play/rules.h"
#include "game/words/word_craft.h"
#include "game/world/trigger.h"
#include "tests/game/hero/hero_stage.h"

namespace {

struct HateTest : HeroStage {
  HateTest() {
    MakeFloor("ground", {0, 0}, {200, 2});
    Pass(0.3f);
  }
  // The feather is static and would otherwise still point at this test's light when the next one
  // begins.
  ~HateTest() override { WordCraft::healingFeather = nullptr; }

  // Spawns the monster at ground level, gives it 0.1 s to start, and then sets it going. A second
  // call replaces what hate refers to, so the former monster has to be removed by the test.
  void Wake(float x) {
    hate = Instantiate(Load<Template>("monsters/hate"), {x, 0, 0})->Get<HateMonster>();
    Pass(0.1f);
    hate->Activate();
  }
  // The first call makes the light at the hero's starting place; later ones just change its
  // radius. After PutOut the reference tests as empty, so the next call makes a new light.
  void Shine(float radius) {
    if (!light) {
      light = MakeObject("light");
      light->SetTag("golden_sonar");
      light->transform().SetPosition(vec2(0, 1));
      light->Add<CircleCollider>().SetTrigger(true);
      WordCraft::healingFeather = light->Get<Collider>();
    }
    light->Get<CircleCollider>()->SetRadius(radius);
  }
  // The feather is cleared first, so that it doesn't point at a collider that is being destroyed.
  void PutOut() {
    WordCraft::healingFeather = nullptr;
    Destroy(light);
  }
  bool Shows(std::string_view state) const {
    return hate->object().GetBelow<Animator>()->state() == state;
  }
  float x() const { return hate->transform().position().x; }
  float distance() const { return std::abs(x() - place().x); }

  Ref<HateMonster> hate;
  Ref<Object> light;
};

TEST_F(HateTest, RunsAtHimAndCrossesHimOut) {
  Wake(15);
  Pass(1);
  EXPECT_LT(x(), 12.5f);
  // Gives it up to 4 s, but stops at his death so that the waits below are counted from there.
  for (int i = 0; i < 200 && !Hero::heroDied; ++i) Pass(0.02f);
  ASSERT_TRUE(Hero::heroDied);
  Pass(0.3f);
  EXPECT_TRUE(hate->IsKillingHero());
  Pass(1.4f);
  EXPECT_TRUE(World::death) << "and he comes back";
}

TEST_F(HateTest, HurriesWhereNobodySeesIt) {
  Camera& camera = MakeObject("camera")->Add<Camera>();
  camera.main = true;
  camera.size = 10;
  Wake(80);
  Pass(5);
  // From 80 to below 30 in 5 s is more than 10 units a second. Once near, it may cover less than 6
  // in the next second.
  EXPECT_LT(x(), 30) << "who has left it behind waits for it";
  const float near = x();
  Pass(1);
  EXPECT_GT(x(), near - 6) << "but he gets away from it";
}

TEST_F(HateTest, BreaksLettersThatComeBackLoose) {
  Ref<LetterBehaviour> carved = Instantiate(Load<Template>("carved/n"), {8, kAtRest, 0})
                                    ->Get<LetterChilds>()
                                    ->masterLetter->object()
                                    .Get<LetterBehaviour>();
  Pass(0.2f);
  Wake(14);
  Pass(2.5f);
  // The letter object may be gone by now, and the first half of the condition keeps it from being
  // read in that case.
  EXPECT_TRUE(!carved || carved->letterDestroyed);
  Hero::heroDied = true;  // it loses interest
  Pass(8);
  ASSERT_TRUE(Find("n"));
  EXPECT_FALSE(Find("n")->taken);
}

TEST_F(HateTest, HoldsBetweenItsTeethWhatItBreaks) {
  Ref<LetterBehaviour> bitten = MakeLetter("n", {8, kAtRest});
  Pass(0.2f);
  Wake(13);
  // Stops in the tick in which the letter breaks, to note the height at which it is held.
  for (int i = 0; i < 100 && !bitten->letterDestroyed; ++i) Pass(0.02f);
  ASSERT_TRUE(bitten->letterDestroyed);
  const float height = bitten->transform().position().y;
  Pass(0.6f);
  EXPECT_NEAR(bitten->transform().position().y, height, 0.1f) << "it fell through the ground";
}

TEST_F(HateTest, GoesOnAsSoonAsAClipLetsIt) {
  for (bool let : {false, true}) {
    Wake(15);
    Pass(0.5f);
    hate->Bump();
    Pass(0.1f);
    if (let) hate->object().Send("ResetOneTimeAnimation");
    float from = x();
    Pass(0.3f);
    // Bump starts a clip that holds it in place. Without the message it may move at most 0.3 in
    // this time, with it it has to move farther.
    EXPECT_EQ(from - x() > 0.3f, let);
    hate->object().SetActive(false);
  }
}

TEST_F(HateTest, StaysRightBelowWhomItCantReach) {
  // The platform reaches from x = -10 to 10 with its top at 7, out of reach from the floor.
  MakeFloor("ground", {0, 7}, {20, 1});
  hero->transform().SetPosition(vec2(0, 7.1f));
  Instantiate(Load<Template>("machines/lever"), {-1.5f, 0, 0});  // it would walk through that
  Wake(12);
  Pass(6);
  EXPECT_NEAR(x(), 0, 0.9f) << "as near as the lever lets it turn round";
  EXPECT_GT(hate->looks(), 0) << "so it can be read";
  Hold("D", 0.6f);
  Pass(1);
  ASSERT_GT(place().x, 1.5f);
  EXPECT_LT(distance(), 0.4f) << "also when he walks on";
  const float beside = place().x + 5;
  // With false it comes to the sound, but drops it for the hero after LoseInterest. The call
  // without false further down makes it stay with the sound although he walks away.
  hate->Hear({beside, 7}, false);
  Pass(2);
  EXPECT_NEAR(x(), beside, 0.4f);
  hate->LoseInterest();
  Pass(2);
  EXPECT_LT(distance(), 1.1f) << "what only creaks beside him keeps it until he has gone on";
  hate->Hear({6, 7});
  Pass(0.5f);
  Hold("A", 1);
  Pass(2);
  EXPECT_NEAR(x(), 6, 1.1f) << "but it comes to what it hears, wherever he has gone by then";
  // Beyond the platform's left end at -10 and down on the floor, so the way to him is open.
  hero->transform().SetPosition(vec2(-14, 0.1f));
  Pass(1);
  EXPECT_LT(x(), 4) << "and after him as soon as it can reach him";
  EXPECT_FALSE(Hero::heroDied);
}

TEST_F(HateTest, IsThrownBackByGold) {
  Shine(5);
  Wake(12);
  Pass(6);
  EXPECT_FALSE(Hero::heroDied);
  // The light covers the floor up to about x = 5, and the hero stands in the middle of it.
  EXPECT_GT(x(), 4.5f);
  PutOut();
  Pass(4);
  EXPECT_TRUE(Hero::heroDied) << "and comes as soon as it is out";
}

TEST_F(HateTest, ComesAgainWhateverGoldHasCutShort) {
  for (const char* clip : {"roaring", "breaking"}) {
    // A letter on its way makes it break something; a small light before it makes it roar.
    if (clip == std::string_view("breaking")) MakeLetter("n", {9, kAtRest});
    else Shine(5);
    Wake(14);
    for (int i = 0; i < 200 && !Shows(clip); ++i) Pass(0.02f);
    ASSERT_TRUE(Shows(clip));
    // Wide enough to reach from the hero at 0 to where it was woken at 14, so it is hit wherever
    // the clip has begun.
    Shine(14);
    Pass(0.3f);
    ASSERT_TRUE(Shows("repelled"));
    PutOut();
    float before = x();
    Pass(2);
    EXPECT_LT(x(), before - 2) << clip;
    Destroy(&hate->object());
  }
}

TEST_F(HateTest, DiesUnderAStoneAndLetsGoOfHim) {
  Wake(8);
  while (distance() > 2.5f) Pass(0.02f);
  // Waits until it has hold of him but he is still alive; the stone has to fall in between.
  for (int i = 0; i < 50 && !hate->rippingHerosHead; ++i) Pass(0.02f);
  ASSERT_TRUE(hate->rippingHerosHead);
  Ref<Object> stone = MakeObject("stone");
  stone->SetTag("stone_death");
  stone->Add<BoxCollider>().SetTrigger(true);
  stone->transform().SetPosition(vec2(x(), 1.5f));
  Pass(1);
  EXPECT_FALSE(Hero::heroDied);
  EXPECT_FALSE(hero->blockMovent);
  EXPECT_EQ(hate->object().Get<Animator>()->state(), "crushed");
}

// It opens the way, and nothing else would.
struct HateUnderAStoneTest : HateTest, testing::WithParamInterface<float> {};

TEST_P(HateUnderAStoneTest, IsFeltWhereverThatHits) {
  Wake(15);
  Ref<Object> stone = Instantiate(Load<Template>("chapter1/stone"), {GetParam(), 6.2f, 0});
  stone->Get<Animator>()->SetBool("drop", true);
  Ref<Trigger> blow = stone->Child("dot/blow")->Get<Trigger>();
  blow->object().Get<Animator>()->SetEnabled(false);  // there is nobody whom it could tell
  for (int i = 0; i < 50; ++i) {
    // It would run to the hero and out from under the stone, so it is put back in each of the 50
    // ticks, 1 s in all.
    hate->transform().SetPosition(vec2(15, 0));
    Pass(0.02f);
  }
  EXPECT_TRUE(Shows("crushed"));
  EXPECT_FALSE(blow->triggerActive);
}

// With the monster held at 15 and facing the hero on the left, 18.5 is 3.5 behind its middle and
// 11.6 is 3.4 before it.
INSTANTIATE_TEST_SUITE_P(, HateUnderAStoneTest, testing::Values(18.5f, 11.6f),
                         [](const auto& stone) { return stone.param > 15 ? "Tail" : "Teeth"; });

TEST_F(HateTest, LetsGoOfWhomItDrawsInWhenItGoes) {
  Wake(8);
  while (!hate->rippingHerosHead) Pass(0.02f);
  // Taken away in the middle of its grip, it can't finish the scene itself, yet he must be able to
  // move again.
  Destroy(&hate->object());
  Pass(0.1f);
  EXPECT_FALSE(Hero::heroDied);
  EXPECT_FALSE(hero->blockMovent);
}

TEST_F(HateTest, DrownsTheMusicForAsLongAsItLives) {
  LetHold({Rule::hate_music});
  GameFlow& menu = MakeObject("menu")->Add<GameFlow>();
  menu.menuType = GameFlow::GAME_MENU;
  Menu::gameStarted = true;
  Menu::menuActive = false;
  Instantiate(Load<Template>("audio_mixer"));
  Pass(0.1f);
  Menu::LoadMainMusicAudio(true);
  Menu::MusicVolumeUp(true, 10);
  Pass(0.3f);
  // Noted once the music has faded in, because the volume has to come back to exactly this value.
  float full = Menu::MusicVolume();
  Wake(80);
  Pass(2);
  EXPECT_EQ(Menu::MusicVolume(), 0);
  EXPECT_TRUE(Menu::SpecialMusicIsPlaying());
  hate->Crush();
  Pass(4);
  EXPECT_EQ(Menu::MusicVolume(), full);
  EXPECT_FALSE(Menu::SpecialMusicIsPlaying());
}

TEST_F(HateTest, RoarsUnlessItIsToBeSilent) {
  Shine(5);
  // The silent round comes last, since the rule stays in force once it is set.
  for (bool silent : {false, true}) {
    if (silent) LetHold({Rule::silent_hate});
    Wake(12);
    for (int i = 0; i < 200 && !Shows("roaring"); ++i) Pass(0.02f);
    Pass(0.4f);
    EXPECT_NE(hate->object().GetAll<AudioSource>().at(1)->playing(), silent);
    Destroy(&hate->object());
  }
}

TEST_F(HateTest, ThrowsHimOffItsBack) {
  Wake(40);
  hero->transform().SetPosition(vec2(x(), 4));
  float highest = 0;
  for (int i = 0; i < 60; ++i) {
    Pass(0.02f);
    // The first 16 ticks are his fall from 4 onto its back. After that he has to rise above the
    // height he was dropped from.
    if (i > 15) highest = std::max(highest, place().y);
  }
  EXPECT_GT(highest, 4.2f);
}

}  // namespace
