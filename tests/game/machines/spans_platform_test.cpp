/*
 * Lets a folding span, a hand-built SpansPlatform and a watched platform act on the stage's hero
 * and on letters, then checks where everybody ends up. The fixtures put the hero into World's
 * statics before a machine is made. A span is set off by switching on its word through Assets, the
 * bridge by a direct call to PushObjectsOut, and the watched platform by messages. Time moves only
 * in the Pass calls, so the order of placing, waiting and checking is part of each case.
 */
#include "game/machines/accordion.h"

#include "game/environment/lerp_move.h"
#include "game/world/assets.h"
#include "tests/game/hero/hero_stage.h"

namespace {

struct SpansTest : HeroStage {
  SpansTest() {
    World::hero = hero->object();
    World::myHeroController = hero;
  }
  Ref<Accordion> MakeSpan(vec3 place) {
    return Instantiate(Load<Template>("machines/span"), place)->Get<Accordion>();
  }
};

TEST_F(SpansTest, CarriesHimUntilItFoldsAndOnlyMovesWithItsWord) {
  Ref<Accordion> span = MakeSpan({-1, 12, 0});
  Ref<Animator> clips = span->object().Get<Animator>();
  Pass(1);
  // Taken after a second, when the span has settled, and compared exactly a second later: without
  // its word the angle may not drift at all.
  float folded = span->angle;
  Pass(1);
  EXPECT_EQ(span->angle, folded) << "nobody has spoken";

  span->object().Get<Assets>()->ActivateAsset(true, "snap", nullptr);
  Pass(1.7f);
  EXPECT_EQ(clips->state(), "leaving");
  // He steps on 1.7 seconds after the word, when the span is already leaving. At 2.7 seconds it
  // must still bear him at height 12, and at 3.9 he must be below 11 and pushed to the left.
  hero->transform().SetPosition(vec2(3, 12.2f));
  Pass(1);
  EXPECT_NEAR(place().y, 12, 0.1f);
  Pass(1.2f);
  EXPECT_LT(place().y, 11) << "it has folded";
  EXPECT_LT(place().x, 3);
  Pass(2);
  Hold("D", 0.5f);
  EXPECT_GT(velocity().x, 1) << "he has landed, and is free again";
}

TEST_F(SpansTest, LeavesWhoWaitsOnTheShoreWhereHeIs) {
  MakeFloor("iron", {-5, 12}, {10, 1});
  Ref<Accordion> span = MakeSpan({0, 12, 0});
  // Left of the span's origin at 0, so the folding must not drag him along, even after ten
  // seconds.
  hero->transform().SetPosition(vec2(-0.4f, 12.2f));
  Pass(0.5f);
  span->object().Get<Assets>()->ActivateAsset(true, "snap", nullptr);
  Pass(10);
  EXPECT_NEAR(place().x, -0.4f, 0.1f);
  EXPECT_NEAR(place().y, 12, 0.1f);
}

TEST_F(SpansTest, ThrowsWhoStandsNearItsRightEndTheFarthest) {
  Ref<Accordion> span = MakeSpan({0, 12, 0});
  span->angle = 49;
  span->Start();
  span->Changed();
  // With 49 degrees, right is 13.77 * 0.755 - 1, about 9.39, and range about 10.89, so a near of 0
  // would lie at -1.5. The expected x is -2 * near throughout. The expected y is -9 * near for 1
  // and 0.5 but -21 * near for 0.49, so the rule changes just below the middle.
  float right = 9 * 1.53f * std::sin(Radians(49.0f)) - 1, range = right + 1.5f;
  for (auto [near, x, y] :
       {std::tuple(1.0f, -2.0f, -9.0f), {0.5f, -1, -4.5f}, {0.49f, -0.98f, -10.29f}}) {
    vec2 force = span->PushOutForce(right - (1 - near) * range);
    EXPECT_NEAR(force.x, x, 0.01f);
    EXPECT_NEAR(force.y, y, 0.1f);
  }
}

// A scene makes one of any floor: two ends, and zones whose guests fall with it.
TEST_F(SpansTest, AnyPlatformLetsFallWhoIsInItsZonesWhenItGoes) {
  Ref<Object> bridge = MakeObject("bridge"), zone = MakeObject("zone", bridge);
  bridge->transform().SetPosition(vec2(0, 12));
  MakeFloor("moving_ground", {5, 12}, {12, 0.5f})->SetParent(bridge);
  SpansPlatform& span = bridge->Add<SpansPlatform>();
  for (float x : {0.0f, 10.0f}) {
    Ref<Object> end = MakeObject("end", bridge);
    end->transform().SetPosition(vec2(x, 12));
    span.rangePositions.emplace_back(end->transform());
  }
  zone->transform().SetPosition(vec2(7, 13.5f));
  zone->Add<BoxCollider>().SetSize({6, 3});
  zone->Get<BoxCollider>()->SetTrigger(true);
  Component& trigger = zone->Add(*Type::Named("SpansPlatformTrigger"));

  // The order of the rows matters: the second doesn't call ResetPushOut, so it still stands under
  // the push of the first, and its guest must stay although he is allowed.
  const struct {
    const char* what;
    bool fixed, allowed, again, falls;
  } kCases[] = {{"who comes into a zone that always counts", true, false, true, true},
                {"who comes before it is back", false, true, false, false},
                {"who stands there when it goes", false, true, true, true},
                {"who comes while nobody counts", false, false, true, false}};
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.what);
    FieldOf<bool>(trigger, "fixedAllow") = c.fixed;
    // Set before the letters are made, since what counts is the state at the moment when they
    // enter the zone.
    span.AllowTriggerEnter(c.allowed);
    if (c.again) span.ResetPushOut();
    Ref<LetterBehaviour> ashore = MakeLetter("a", {2, 12 + kAtRest});
    Ref<LetterBehaviour> over_gap = MakeLetter("o", {8, 12 + kAtRest});
    Pass(0.5f);
    span.PushObjectsOut();
    // No time passes after the push, so the speed comes from PushObjectsOut itself and not from a
    // fall. The zone reaches from x 4 to 10: the letter at 8 is inside, the one at 2 is not.
    EXPECT_EQ(over_gap->thisRigisbody2D->velocity.y < -3, c.falls);
    EXPECT_GT(ashore->thisRigisbody2D->velocity.y, -1);
    for (const Ref<LetterBehaviour>& one : {ashore, over_gap})
      Destroy(one->originalParent->object());
  }
}

struct WatchedPlatformTest : HeroStage {
  WatchedPlatformTest() {
    World::hero = hero->object();
    World::myHeroController = hero;
    Ref<Object> object = MakeObject("censor"), places = MakeObject("places");
    MakeObject("start", places);
    MakeObject("end", places)->transform().SetPosition(vec2(20, 0));
    censor = object->Add<LerpMove>();
    censor->movingParent = object->transform();
    censor->positionsHolder = places->transform();
    platform = Instantiate(Load<Template>("machines/watched_platform"), vec3(6, 0.4f, 0));
    for (auto [letter, x] : {std::pair("s", 5.0f), {"t", 7.0f}, {"i", 12.0f}})
      MakeLetter(letter, {x, 1.3f});
    // The letters come to rest before the platform is told to gather them. Only s at 5 and t at 7
    // lie close to its place at 6; i at 12 is too far off to belong to it.
    Pass(0.5f);
    platform->Send("GetSegmentLetters");
    platform->Send("StartCensorMovingIsPossible_Binar", 1);
  }
  void Move(const char* letter, float x) { Find(letter)->transform().SetPosition(vec2(x, 1.2f)); }

  Ref<LerpMove> censor;
  Ref<Object> platform;
};

TEST_F(WatchedPlatformTest, SetsTheCensorOnWhoLeavesALetterBehind) {
  hero->transform().SetPosition(vec2(6, 0.5f));
  Move("t", 14);
  Move("i", 16);
  Pass(0.1f);
  EXPECT_FALSE(censor->MovingForward()) << "a t may stay, and the i never was there";
  Move("s", 15);
  Pass(0.1f);
  EXPECT_TRUE(censor->MovingForward());
  // The s is still away after this, so a censor that moved again would show that one message had
  // been used twice.
  censor->StopMovement();
  Pass(0.1f);
  EXPECT_FALSE(censor->MovingForward()) << "once for each time that it is told";
}

}  // namespace
