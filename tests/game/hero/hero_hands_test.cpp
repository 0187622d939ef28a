// What the player does with letters, by keys, pads and fingers.
#include "engine/ui/canvas.h"
#include "game/input/touch_joystick.h"
#include "game/ui/mobile_manager.h"
#include "game/world/assets.h"
#include "tests/game/hero/hero_stage.h"

namespace {

// GiveLetter sets a letter before him, Carry also has him lift it, and ExpectAllInOrder closes a
// test by checking that neither he nor a letter is stuck halfway through a deed. Letters are
// placed from where he stands at the moment, so a test may call these wherever he is.
struct HeroHandsTest : HeroStage {
  // The letter stands before him, on the side that he faces.
  Ref<LetterBehaviour> GiveLetter(const char* letter, float way = 1) {
    // A touch of the key turns him to that side. The letter is placed after a pause, since it is
    // measured from where he has come to rest.
    Hold(way < 0 ? "A" : "D", 0.04f);
    Pass(0.2f);
    Ref<LetterBehaviour> given = MakeLetter(letter, {place().x + way * 1.6f, kAtRest});
    Pass(0.4f);
    return given;
  }
  Ref<LetterBehaviour> Carry(const char* letter, float way = 1) {
    Ref<LetterBehaviour> carried = GiveLetter(letter, way);
    Lift();
    EXPECT_TRUE(hero->letterLifted() && hero->IsLetterLifted(*carried));
    return carried;
  }
  void Tap(const std::string& key) { Input::Play("0 key " + key + " tap"); }

  static vec2 Of(const Ref<LetterBehaviour>& letter) { return letter->transform().position(); }

  // Whatever has happened, he and his letters can go on.
  void ExpectAllInOrder(size_t letters) {
    EXPECT_TRUE(hero->Does(Hero::Deed::None));
    EXPECT_FALSE(hero->liftedLetter || hero->blockMovent);
    size_t found = 0;
    bool free_left = true;
    for (Ref<LetterBehaviour> letter : FindAll<LetterBehaviour>()) {
      if (letter->letterDestroyed) continue;
      ++found;
      // The last letter seen decides which way he runs at the end; with none he goes left.
      free_left = Of(letter).x > place().x;
      EXPECT_TRUE(letter->thisRigisbody2D && !letter->thisRigisbody2D->kinematic);
      EXPECT_FALSE(letter->letterLifted || letter->letterGripped);
      EXPECT_TRUE(letter->object().Get<Collider>()->enabled());
      EXPECT_NEAR(Of(letter).y, kAtRest, 0.2f) << "it lies on the ground";
    }
    EXPECT_EQ(found, letters);
    EXPECT_FALSE(World::letterLifted || World::letterBeingTouched);
    float from = place().x;
    Hold(free_left ? "A" : "D", 0.5f);  // not into the letter
    EXPECT_GT(std::abs(place().x - from), 2) << "he can run";
  }
};

// ---- up ------------------------------------------------------------------------------------

TEST_F(HeroHandsTest, HeLiftsInTheFrameOfTheKey) {
  Ref<LetterBehaviour> u = GiveLetter("u");
  Press("Space");
  Pass(0.3f);
  Press("W");
  // One frame after W the lift is already his state, while the letter takes about 0.2 seconds more
  // to get over his head.
  Frames(1, frame_);
  EXPECT_TRUE(hero->letterLifted());
  Pass(0.1f);
  EXPECT_GT(Of(u).y, 2);
  Pass(0.1f);
  EXPECT_GT(Of(u).y, 3.3f) << "over his head";
  EXPECT_NEAR(place().y, 0, 0.02f) << "the same key would have been a jump";
  Pass(0.4f);
  LetGo("W");
  LetGo("Space");
  Pass(0.1f);
  EXPECT_TRUE(hero->letterLifted()) << "he needs no key to carry it";
}

TEST_F(HeroHandsTest, OnePressIsEnoughWhateverTheDevice) {
  MakeObject("hud")->Add<MobileManager>();
  Ref<Object> sheet = MakeObject("sheet");
  sheet->Add<Canvas>();
  MakeObject("touch", sheet)->Add<TouchJoystick>();
  Input::Play("0 pad connect Some Pad");
  Ref<LetterBehaviour> u = GiveLetter("u");
  struct Device {
    // Scripts for Input::Play, with a time at the start of each line. In two of the lifts the
    // second key follows the first by only 0.04 seconds.
    const char *lift, *lay_down;
  };
  for (const Device& device : std::initializer_list<Device>{
           {"0 key Space down\n0.04 key W down\n0.1 key W up\n0.1 key Space up", "0 key S tap"},
           {"0 pad Right tap", "0 pad Right tap"},
           {"0 axis RightTrigger 1\n0.04 pad Right tap\n0.3 axis RightTrigger 0",
            "0 pad Right tap"}}) {
    SCOPED_TRACE(device.lift);
    Input::Play(device.lift);
    // The same letter serves all the rounds, so each has to lay it down within reach, between 1.2
    // and 1.8 ahead of him.
    Pass(0.5f);
    EXPECT_TRUE(hero->letterLifted());
    Pass(0.5f);
    Input::Play(device.lay_down);
    Pass(0.8f);
    EXPECT_FALSE(hero->letterLifted());
    EXPECT_NEAR(Of(u).x - place().x, 1.5f, 0.3f) << "where he can take it again";
  }
}

TEST_F(HeroHandsTest, HeStandsUprightAgainHoweverBrieflyHeLeansOnALetter) {
  GiveLetter("n");
  for (float seconds : {0.04f, 0.08f, 0.12f, 0.16f, 0.2f, 0.3f, 0.5f}) {
    SCOPED_TRACE(seconds);
    Hold("Space", seconds);
    Pass(0.5f);
    EXPECT_EQ(hero->bodyCollider->size, hero->normalBodyColliderSize.size);
    EXPECT_EQ(hero->bodyCollider->offset, hero->normalBodyColliderSize.offset);
  }
}

TEST_F(HeroHandsTest, WhatHeStandsBeforeHeTakesAndWhatHeLetGoOfHeTakesAgain) {
  constexpr float kBeside = 1.55f;  // from his middle to that of an "n" which he touches
  // Seven gaps, from 0 to 0.6. The limit lies between two steps, so the rounding of the sum can't
  // add or drop one.
  for (float gap = 0; gap < 0.65f; gap += 0.1f) {
    SCOPED_TRACE(gap);
    hero->transform().SetPosition(vec2(0));
    Ref<LetterBehaviour> n = MakeLetter("n", {kBeside + gap, kAtRest});
    Pass(0.3f);
    // The second round starts from where the first has pushed the letter and let go of it.
    for (int i = 0; i < 2; ++i) {
      Press("Space");
      Pass(0.3f);
      EXPECT_EQ(hero->pullLetter, &n->transform());
      Hold("D", 0.4f);
      LetGo("Space");
      Pass(0.5f);
    }
    Destroy(n->originalParent->object());
  }
}

TEST_F(HeroHandsTest, WhatSlipsPastHimHeTakesFromBehind) {
  Ref<LetterBehaviour> held = GiveLetter("u");
  Hold("Space", 0.3f);
  Pass(0.3f);
  // Put behind his back while he still faces right, so Space has to turn him as well.
  held->transform().SetPosition(vec2(place().x - 1.5f, kAtRest));
  Pass(0.2f);
  Press("Space");
  Pass(0.3f);
  EXPECT_FALSE(hero->facingRight);
  EXPECT_TRUE(held->letterGripped);
  LetGo("Space");
}

TEST_F(HeroHandsTest, ALooseLetterRocksWhenHeComesUpAgainstItsGoldenWord) {
  Ref<LetterBehaviour> o = MakeLetter("o", {3, kAtRest}), n = MakeLetter("n", {4.9f, kAtRest});
  for (Ref<LetterBehaviour> letter : {o, n}) letter->object().Add(*Type::Named("Loose"));
  auto rocks = [](LetterBehaviour& letter) {
    // The remainder lies between -180 and 180: 350 becomes -10, a small tilt and not a large one.
    float angle = std::remainder(letter.letterSprite->transform().local_angle(), 360.0f);
    return std::abs(angle) > 13;  // it always stands a little askew
  };
  for (bool golden : {false, true}) {
    SCOPED_TRACE(golden);
    WordCraft::goldenWords = WordList(golden ? "on" : "");
    hero->transform().SetPosition(vec2(0));
    Pass(1);
    EXPECT_FALSE(rocks(*o)) << "he is away from it";
    bool has_rocked = false;
    Press("D");
    for (int i = 0; i < 50; ++i) {
      Pass(0.02f);
      // One rocking within the second is enough for the o, whereas the n has to stay still in each
      // sample.
      has_rocked |= rocks(*o);
      EXPECT_FALSE(rocks(*n));
    }
    LetGo("D");
    EXPECT_EQ(has_rocked, golden);
    Pass(2);
    EXPECT_FALSE(rocks(*o)) << "it comes to rest, though he is still there";
  }
}

TEST_F(HeroHandsTest, WhoStopsOnALooseLetterSlidesDownBesideItAndTakesIt) {
  WordCraft::goldenWords = WordList("on");
  Ref<LetterBehaviour> o = MakeLetter("o", {3, kAtRest}), n = MakeLetter("n", {4.9f, kAtRest});
  n->object().Add(*Type::Named("Loose"));
  Pass(1);
  Press("D");  // he comes running, and stops up there
  // Drops him from above the o with D down, so that he runs on until he is over the n at 4.9. Only
  // the n has the Loose part here.
  hero->transform().SetPosition(vec2(3.6f, 2.5f));
  while (place().x < 5) Frames(1, frame_);
  LetGo("D");
  Pass(0.1f);
  EXPECT_GT(place().y, 1);
  Press("Space");  // already there
  Pass(1);
  EXPECT_NEAR(place().y, 0, 0.1f);
  EXPECT_TRUE(n->letterGripped);
  LetGo("Space");
}

TEST_F(HeroHandsTest, WhereverHeComesDownBesideALetterHeTakesIt) {
  for (float way : {1.0f, -1.0f}) {
    for (float from : {0.7f, 0.9f, 1.3f, 1.7f}) {  // its middle; the first two are on its shoulder
      SCOPED_TRACE(testing::Message() << from << " from it, facing " << way);
      Ref<LetterBehaviour> o = MakeLetter("o", {0, kAtRest});
      hero->transform().SetPosition(vec2(-from, 2));
      // He comes down to the left of the letter in each round, so with way -1 he has his back to
      // it.
      hero->Flip(way);
      Pass(0.8f);
      Press("Space");
      Pass(0.4f);
      EXPECT_TRUE(o->letterGripped);
      LetGo("Space");
      Destroy(o->originalParent->object());
      Pass(0.1f);
    }
  }
}

TEST_F(HeroHandsTest, WhatAGapHasDrawnFromHimHeTakesAgain) {
  Ref<LetterBehaviour> laid = Carry("n");
  Tap("S");
  Pass(0.8f);
  // 2.4 is farther than the 1.5 or so at which he lays a letter down, as if a gap had pulled it
  // away from him.
  laid->transform().SetPosition(vec2(place().x + 2.4f, kAtRest));
  Pass(0.2f);
  Press("Space");
  Pass(0.3f);
  EXPECT_TRUE(laid->letterGripped);
  LetGo("Space");
}

TEST_F(HeroHandsTest, WhoLetsGoSeesThatHeCanJump) {
  MobileManager& hud = MakeObject("hud")->Add<MobileManager>();
  for (bool carved : {false, true}) {
    Ref<LetterBehaviour> u = GiveLetter("u");
    u->taken = carved;
    Press("Space");
    Pass(0.3f);
    EXPECT_TRUE(hud.jumpButtonfaded);
    LetGo("Space");
    Pass(0.1f);
    EXPECT_FALSE(hud.jumpButtonfaded) << (carved ? "carved" : "loose");
    Destroy(u->originalParent->object());
    Pass(0.1f);
  }
}

// ---- down ----------------------------------------------------------------------------------

TEST_F(HeroHandsTest, ALetterCarriedOverAKerbMakesAWord) {
  Ref<Object> lamp = MakeObject("lamp");
  lamp->transform().SetPosition({14, 3});
  lamp->Add<Assets>();
  WordCraft::ConfigureSegment({"up"}, {lamp}, {});
  // Ground is given by its middle and size, so this kerb reaches from 5 to 7 and is 0.6 high. He
  // carries the u over it with a jump, stops about four units before the p and lays it down.
  MakeGround("ground", {6, 0.3f}, {2, 0.6f});
  Ref<LetterBehaviour> p = MakeLetter("p", {14, kAtRest}), u = Carry("u");
  Press("D");
  Pass(0.3f);
  Tap("W");
  while (place().x < Of(p).x - 4) Frames(1, frame_);
  LetGo("D");
  Pass(0.2f);
  Tap("S");
  Pass(1.5f);
  EXPECT_EQ(u->letterScript->horizontalWCIndex, 0);
  EXPECT_EQ(p->letterScript->horizontalWCIndex, 0);
}

TEST_F(HeroHandsTest, WhatHeCarriesGoesNoHigherThanHisHeadCould) {
  Ref<LetterBehaviour> n = Carry("n");
  constexpr float kCeiling = 4.5f, kOneStep = 0.35f;  // at a jump
  // The lower side of the ceiling is at 4.5. The top of the letter may go past it by one step of
  // the jump, hence the 0.35.
  MakeGround("ground", {place().x, kCeiling + 0.5f}, {6, 1});
  Press("W");
  for (int i = 0; i < 40; ++i, Frames(1, frame_))
    EXPECT_LT(Of(n).y + n->halfscale.y, kCeiling + kOneStep);
  LetGo("W");
  EXPECT_TRUE(hero->letterLifted());
}

TEST_F(HeroHandsTest, WhatHeCarriesGoesNoFurtherIntoAWallThanHe) {
  constexpr float kWall = 6, kOneStep = 0.4f;  // as he lands
  MakeGround("ground", {kWall + 1, 5}, {2, 10});
  Ref<LetterBehaviour> n = Carry("n");
  Press("D");
  Pass(0.3f);
  Press("W");
  float nearest = 0;
  for (int i = 0; i < 60; ++i, Frames(1, frame_)) {
    // Without his own nearest point the test would also pass if he never got to the wall.
    nearest = std::max(nearest, place().x);
    EXPECT_LT(Of(n).x + n->halfscale.x, kWall + kOneStep);
  }
  LetGo("W");
  LetGo("D");
  EXPECT_GT(nearest, kWall - 0.5f) << "his body touches it";
}

// However near he has come to the other letter, his own one lies beside it, so that they can make a
// word. It lies on top only where a wall keeps him from stepping back.
TEST_F(HeroHandsTest, ALetterLiesWhereHeWantsIt) {
  struct Place {
    // The distance expected between the two letters: 0 leaves it unchecked, 2 wants them side by
    // side, and -1 means that the carried one ends on top of the other, at a height of 2.3.
    float distance, before;
    bool wall = false;
  };
  for (auto [distance, before, wall] : std::initializer_list<Place>{
           {5, 0}, {4.2f, 2}, {3.4f, 2}, {2.8f, 2}, {2.2f, 2}, {1.8f, 2}, {2.2f, -1, true}}) {
    for (float way : {1.0f, -1.0f}) {
      SCOPED_TRACE(testing::Message() << distance << " before it, facing " << way);
      // The wall is 1 wide with its middle 1.1 behind him, so it begins 0.6 behind his own middle
      // and leaves him no room to step back.
      Ref<Object> behind = wall ? MakeGround("wall", {-way * 1.1f, 2}, {1, 4}) : nullptr;
      Ref<LetterBehaviour> u = Carry("u", way);
      Ref<LetterBehaviour> p = MakeLetter("n", {place().x + way * distance, kAtRest});
      Pass(0.3f);
      Tap("S");
      Pass(1.5f);
      if (before > 0) {
        EXPECT_NEAR((Of(p).x - Of(u).x) * way, before, 0.25f);
      }
      EXPECT_NEAR(Of(u).y, before < 0 ? 2.3f : kAtRest, 0.15f);
      Destroy(u->originalParent->object());
      Destroy(p->originalParent->object());
      if (behind) Destroy(behind);
      hero->transform().SetPosition(vec2(0));
      Pass(0.2f);
    }
  }
}

// He was back in three frames, as if the wall had thrown him.
TEST_F(HeroHandsTest, HeStepsBackFromAWallNoFasterThanHeRuns) {
  for (const char* key : {"Space", "S"}) {
    SCOPED_TRACE(key);
    Ref<LetterBehaviour> u = Carry("u", 1);
    float from = place().x, fastest = 0;
    // Its near side is only 0.7 from his middle, so he has to step back before the letter can go
    // down there.
    Ref<Object> wall = MakeGround("wall", {from + 1.2f, 4}, {1, 8});
    Pass(0.2f);
    Press(key);
    for (float passed = 0; passed < 1; passed += frame_) {
      float before = place().x;
      Frames(1, frame_);
      // Taken frame by frame, since an average over the second would hide a leap.
      fastest = std::max(fastest, std::abs(place().x - before) / frame_);
    }
    LetGo(key);
    EXPECT_LT(place().x, from - 1);
    EXPECT_LT(fastest, hero->runningSpeed() * 1.1f);
    EXPECT_FALSE(hero->letterLifted());
    Destroy(u->originalParent->object());
    Destroy(wall);
    hero->transform().SetPosition(vec2(0));
    Pass(0.2f);
  }
}

// Nobody wants it before the next letter of the word, where its way ends behind it.
TEST_F(HeroHandsTest, WhoeverStandsInAGapFillsIt) {
  Ref<Object> gap = Instantiate(Load<Template>("letter_gap"));
  Ref<Object> stop = Instantiate(Load<Template>("letter_stop"));
  for (float beside : {-1.2f, -0.5f, 0.0f, 0.5f, 1.2f}) {
    for (float way : {1.0f, -1.0f}) {
      SCOPED_TRACE(testing::Message() << beside << " beside it, facing " << way);
      Ref<LetterBehaviour> u = Carry("u", way);
      // beside is where he stands as seen from the gap: with -1.2 the gap is 1.2 to his right. The
      // stop comes 1.1 to the right of the gap.
      float x = place().x - beside;
      gap->transform().SetPosition(vec2(x, 0));
      stop->transform().SetPosition(vec2(x + 1.1f, 0));
      Tap("S");
      Pass(1.5f);
      EXPECT_NEAR(Of(u).x, x, 0.1f);
      EXPECT_NEAR(Of(u).y, kAtRest, 0.1f);
      EXPECT_NEAR(place().y, 0, 0.1f);
      Destroy(u->originalParent->object());
      // The two are used again in all ten runs, so they are only moved out of reach, lest they
      // catch the next letter too early.
      for (const Ref<Object>& thing : {gap, stop}) thing->transform().SetPosition(vec2(-40, 0));
      hero->transform().SetPosition(vec2(0));
      Pass(0.2f);
    }
  }
}

TEST_F(HeroHandsTest, WhatComesDownInTheGapWhereHeStandsFillsItToo) {
  Instantiate(Load<Template>("letter_gap"));
  // The blocks leave a shaft 1.9 wide, from -0.95 to 0.95, in which he stands and into which the
  // letter has to come.
  for (float side : {-1.0f, 1.0f}) MakeGround("ground", {side * 2, 1}, {2.1f, 2});
  for (const char* way : {"S", "Space"}) {
    SCOPED_TRACE(way);
    Ref<LetterBehaviour> o = Carry("o");
    hero->transform().SetPosition(vec2(0));
    Pass(0.2f);
    // Compared as a string, since two equal literals needn't have the same address. The other
    // round never presses Space: it tosses the letter up through Release and lets it come down
    // where he stands.
    if (way == std::string("S")) Tap(way);
    else o->Release({0, 8}, 1);
    Pass(2);
    EXPECT_NEAR(Of(o).x, 0, 0.1f);
    EXPECT_NEAR(Of(o).y, kAtRest, 0.15f);
    Hold("W", 0.1f);
    Pass(0.2f);
    EXPECT_GT(place().y, 1) << "it doesn't hold him";
    Destroy(o->originalParent->object());
    Pass(1);
  }
}

// He may have landed with only a heel on it: he doesn't fall in himself, and it gets over no gap.
TEST_F(HeroHandsTest, FromAnEdgeHeLaysALetterIntoTheGap) {
  MakeGround("ground", {10, 1.2f}, {2.4f, 2.4f});
  MakeGround("ground", {14.3f, 1.2f}, {2.6f, 2.4f});
  // Measured from the block's edge at 11.2: with 0.2 his middle is already over the gap, which
  // reaches to 13. He has to stay up at 2.4 while the letter goes down.
  for (float beyond_edge : {-0.6f, -0.2f, 0.1f, 0.2f}) {
    SCOPED_TRACE(beyond_edge);
    hero->transform().SetPosition(vec2(0));
    Pass(0.3f);
    Ref<LetterBehaviour> o = Carry("o");
    hero->transform().SetPosition(vec2(11.2f + beyond_edge, 2.5f));
    Pass(0.2f);
    Tap("S");
    Pass(1.5f);
    EXPECT_NEAR(Of(o).y, 0.8f, 0.1f);
    EXPECT_NEAR(place().y, 2.4f, 0.1f);
    Destroy(o->originalParent->object());
  }
}

TEST_F(HeroHandsTest, WhoHoldsOnPushesWhatHeHasLaidDown) {
  Ref<LetterBehaviour> u = GiveLetter("u");
  // Space stays down from here to the end: he lifts with W, lays down with S, and still has to
  // push the letter when D follows.
  Press("Space");
  Pass(0.3f);
  Tap("W");
  Pass(0.8f);
  Tap("S");
  Pass(1);
  ASSERT_FALSE(hero->letterLifted());
  float from = Of(u).x;
  Hold("D", 1);
  EXPECT_GT(Of(u).x, from + 2);
  LetGo("Space");
}

TEST_F(HeroHandsTest, AThrowGoesFourAndAHalfUnitsFar) {
  for (float way : {1.0f, -1.0f}) {
    Ref<LetterBehaviour> u = Carry("u", way);
    float from = place().x;
    Tap("Space");
    Pass(2);
    EXPECT_NEAR((Of(u).x - from) * way, 4.5f, 0.3f);
    EXPECT_NEAR(Of(u).y, kAtRest, 0.1f);
    Destroy(u->originalParent->object());
  }
  ExpectAllInOrder(0);
}

TEST_F(HeroHandsTest, WhatHeThrowsInAJumpLeavesHisHandsWhenHeHasLanded) {
  Carry("u");
  MakeGround("ground", {2.4f, 1}, {2, 2});  // he brushes it on his way up
  Press("D");
  Tap("W");
  Pass(0.1f);
  // Asked for in the air, the throw has to wait: the loop below ends when the letter leaves him,
  // and by then he should be on the ground again.
  Tap("Space");
  float highest = 0;
  while (hero->letterLifted()) {
    highest = std::max(highest, place().y);
    Frames(1, frame_);
    ASSERT_LT(place().x, 20);
  }
  LetGo("D");
  EXPECT_GT(highest, 3);
  EXPECT_NEAR(place().y, 0, 0.05f);
}

TEST_F(HeroHandsTest, NothingThatHeThrowsStaysAboveWhereALettersWayEnds) {
  // Fourteen stops, from 2.5 to 5.75, around the 4.5 that a throw reaches. Quarters are exact in
  // binary, so the count is certain.
  for (float away = 2.5f; away < 6; away += 0.25f) {
    SCOPED_TRACE(away);
    Ref<LetterBehaviour> u = Carry("u");
    Ref<Object> stop = Instantiate(Load<Template>("letter_stop"), vec3(place().x + away, 0, 0));
    Tap("Space");
    Pass(3);
    EXPECT_NEAR(Of(u).y, kAtRest, 0.1f);
    EXPECT_LT(Of(u).x, stop->transform().position().x);
    Destroy(u->originalParent->object());
    Destroy(stop);
  }
}

TEST_F(HeroHandsTest, WhatStaysHereFallsOffHisHeadOnHisWayOut) {
  Ref<Object> edge = MakeObject("edge");
  edge->SetLayer(World::ignoreCollisions);
  edge->Add<BoxCollider>().SetSize({2, 20});
  edge->Add(*Type::Named("StaysHere"));
  for (float way : {1.0f, -1.0f}) {
    edge->transform().SetPosition(place());
    Ref<LetterBehaviour> letter = Carry("u", way);  // he may take it up there
    // Rightwards he takes the letter out with him, and on the way back to the left he loses it.
    // The next test sets toTheRight and has him lose it on his way to the right.
    Hold("D", 0.8f);
    EXPECT_TRUE(hero->letterLifted());
    Hold("A", 1.2f);
    EXPECT_FALSE(hero->letterLifted());
    Destroy(letter->originalParent->object());
  }
}

TEST_F(HeroHandsTest, WhatHeCarriesBumpsAgainstWhatHangsLowAndFallsBack) {
  Ref<Object> beam = MakeObject("beam");
  beam->SetLayer(World::ignoreCollisions);
  beam->Add<BoxCollider>().SetSize({0.8f, 8});
  FieldOf<bool>(beam->Add(*Type::Named("StaysHere")), "toTheRight") = true;
  beam->transform().SetPosition(place() + vec2(5, 4));
  Ref<LetterBehaviour> letter = Carry("u", 1);
  Hold("D", 2);
  EXPECT_FALSE(hero->letterLifted());
  EXPECT_GT(place().x, beam->transform().position().x + 1) << "it stops only one of them";
  EXPECT_LT(Of(letter).x, beam->transform().position().x);
}

TEST_F(HeroHandsTest, WhatATailTakesFromHimFallsTheWayHeCame) {
  for (float way : {1.0f, -1.0f}) {
    SCOPED_TRACE(way);
    Ref<LetterBehaviour> u = Carry("u", way);
    Ref<Object> tail = Instantiate(Load<Template>("monsters/ceiling_tail"), {place().x, 13, 0});
    // Waits until the tail has got him, at most six seconds, so that a miss ends in a failed check
    // and not in an endless loop.
    for (float left = 6; left > 0 && !hero->isIntoxicated; left -= frame_) Frames(1, frame_);
    Pass(1);
    EXPECT_TRUE(hero->isIntoxicated);
    // The same side for both ways: the letter has to end left of him even when he faces left.
    EXPECT_LT(Of(u).x, place().x - 1);
    EXPECT_NEAR(Of(u).y, kAtRest, 0.2f) << "it doesn't stay on his head";
    Destroy(tail);
    Destroy(u->originalParent->object());
    hero->isIntoxicated = false;
    Pass(0.5f);
  }
}

struct CrushedTest : HeroHandsTest, testing::WithParamInterface<const char*> {};

TEST_P(CrushedTest, WhatHeCarriesBreaksWithHimAndComesBack) {
  Ref<LetterBehaviour> u = Carry("u");
  Ref<Object> danger = MakeObject("danger");
  danger->SetTag(GetParam());
  danger->transform().SetPosition(place() + vec2(0, 1));
  danger->Add<BoxCollider>().SetTrigger(true);
  Pass(0.1f);
  EXPECT_TRUE(Hero::heroDied);
  EXPECT_TRUE(u->letterDestroyed);
  Pass(4);
  EXPECT_FALSE(u);
  EXPECT_TRUE(Find("u"));
}

INSTANTIATE_TEST_SUITE_P(, CrushedTest,
                         testing::Values("stone_death", "trap_death", "crush_death"));

TEST_F(HeroHandsTest, WhoJumpsRightAfterAThrowCanTakeHoldAgain) {
  Carry("u");
  Tap("Space");
  // Time for the throw to begin; otherwise the loop might end before it has started.
  Pass(0.1f);
  while (hero->throwing()) Pass(0.02f);
  Tap("W");
  Pass(1.5f);
  ExpectAllInOrder(1);
}

// ---- whatever happens ----------------------------------------------------------------------

struct Surprise {
  const char* name;
  void (*happen)(HeroHandsTest& test, const Ref<LetterBehaviour>& letter);
  // One as a rule, even after a smash, since a smashed letter has to come back. It is 0 only where
  // the letter is destroyed together with its parent.
  size_t letters = 1;  // that there are afterwards
};

TEST_F(HeroHandsTest, NothingIsLeftBehindWhateverHappens) {
  const Surprise kSurprises[] = {
      {"somebody takes it", [](HeroHandsTest& test, auto&) { test.hero->DropLetter(); }},
      {"somebody forgets it", [](HeroHandsTest& test, auto&) { test.hero->ResetLiftedLetter(); }},
      {"it is smashed", [](HeroHandsTest&, auto& letter) { letter->DestroyLetter(0.5f, "smash"); }},
      {"it goes with its segment",
       [](HeroHandsTest&, auto& letter) { Destroy(letter->originalParent->object()); }, 0},
      {"he jumps",
       [](HeroHandsTest& test, auto&) {
         test.hero->Jump({0, test.hero->verticalJumpForce()}, true);
       }},
      {"he is knocked out",
       [](HeroHandsTest& test, auto&) { test.hero->KnockOutHero(5, -1, 0.5f); }},
      {"he is stung",
       [](HeroHandsTest& test, auto&) {
         test.hero->DropLetter();
         test.hero->animator->SetTrigger("hero_fear_sting_front");
       }},
      {"he is afraid", [](HeroHandsTest& test, auto&) { test.hero->GoToScared(1); }},
      {"a film holds him",
       [](HeroHandsTest& test, auto&) {
         test.hero->BlockMovementToIdle();
         // Without this release blockMovent would still be set at the final check.
         test.hero->CallIn(1, &HeroController::AllowMovement);
       }},
      {"the next life begins",
       [](HeroHandsTest& test, auto&) {
         // Has to be worked out before Destroy, as it depends on the old hero. The rest of the
         // loop goes on with the one from MakeHero.
         vec2 aside = test.place() - vec2(6, 0);  // the letter falls where he was
         Destroy(test.hero->object());
         test.MakeHero(aside);
       }},
  };
  for (const Surprise& surprise : kSurprises) {
    // Ten surprises at four moments make forty runs: during the lift, while he carries the letter,
    // and 0.14 seconds after the key for a throw or for laying it down.
    for (const char* deed : {"lift", "carry", "Space", "S"}) {
      SCOPED_TRACE(testing::Message() << surprise.name << " at " << deed);
      Ref<LetterBehaviour> letter;
      if (deed == std::string("lift")) {
        letter = GiveLetter("u");
        // W goes down at 0.3 seconds, so the surprise comes 0.1 seconds into the lift.
        Input::Play("0 key Space down\n0.3 key W down\n0.4 key W up\n0.4 key Space up");
        Pass(0.4f);
      } else {
        letter = Carry("u");
        if (deed != std::string("carry")) Tap(deed);
        Pass(0.14f);
      }
      surprise.happen(*this, letter);
      Pass(3);
      // A surprise may leave the letter on his head; he then lays it down himself, because the
      // final check wants his hands empty.
      if (hero->letterLifted()) {
        Tap("S");
        Pass(1.5f);
      }
      ExpectAllInOrder(surprise.letters);
      for (Ref<LetterBehaviour> left : FindAll<LetterBehaviour>())
        Destroy(left->originalParent->object());
      hero->transform().SetPosition(vec2(0));
      Pass(0.3f);
      // Leaves only the inner loop. The failure sticks to the test, so each later surprise still
      // runs, but only with its first deed.
      if (HasFailure()) break;
    }
  }
}

}  // namespace
