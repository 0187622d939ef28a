/*
 * Sends the doom monster at the hero and checks where it stops, what state its animator reaches
 * and what it leaves behind. Wake drops it in and lets it land; from then on it walks by itself,
 * and a test steers it with stones that hide the hero, with switches laid in its way by Tell, or
 * by setting its position. The death of the hero has two steps: HeroController::heroDied once he
 * is caught, and World::death some time later. x(), state() and distance() read whatever doom
 * points at, so they can't be called after it has been destroyed.
 */
#include "engine/resources/template.h"
#include "game/foundation/intervall.h"
#include "game/monsters/doom_monster.h"
#include "game/monsters/monster_switches.h"
#include "game/play/game_flow.h"
#include "game/play/rules.h"
#include "game/sound/audio.h"
#include "tests/game/hero/hero_stage.h"

namespace {

struct DoomTest : HeroStage {
  DoomTest() {
    // The second coordinate of a floor is its surface: the monster lands at y = 0 on this one. A
    // stone at height 8 that is 8 high therefore reaches down to the ground.
    MakeFloor("ground", {0, 0}, {200, 2});
    Pass(0.3f);
  }

  // It has fallen in, and comes.
  void Wake(vec2 place) {
    doom = Instantiate(Load<Template>("monsters/doom"), vec3(place, 0))->Get<DoomMonster>();
    // Set before any time passes, so that it holds by the time the monster touches the ground.
    doom->walkAfterLanding = true;
    doom->Activate();
    Pass(3);
  }
  static void Tell(const char* what, float x,
                   MonsterReactionSwitch::TriggerSide side = MonsterReactionSwitch::left) {
    auto place = Instantiate(Load<Template>("monster_switch"), {x, 0, 0});
    // Turns the name of a reaction into its enum value.
    place->Get<MonsterReactionSwitch>()->monsterReaction =
        Entered<MonsterReactionSwitch::MonsterReaction>(what);
    place->Get<MonsterReactionSwitch>()->triggerSide = side;
  }
  static Ref<Object> DropStone(vec2 place) {
    Ref<Object> stone = MakeObject("stone");
    stone->SetTag("stone_death");
    stone->transform().SetPosition(place);
    // A kinematic body isn't drawn by gravity: it falls at a steady 20 units a second, so 12 units
    // take 0.6 seconds.
    stone->Add<Body>().kinematic = true;
    stone->Get<Body>()->velocity = {0, -20};
    stone->Add<BoxCollider>();
    return stone;
  }
  float x() const { return doom->transform().position().x; }
  const std::string& state() const { return doom->animator->state(); }
  // Positive while the monster is to the right of the hero.
  float distance() const { return doom->transform().position().x - hero->transform().position().x; }

  Ref<DoomMonster> doom;
};

TEST_F(DoomTest, FallsInAndWalksAtTheHero) {
  Wake({30, 20});
  EXPECT_NEAR(doom->transform().position().y, 0, 0.05f);
  EXPECT_EQ(doom->direction, -1);
  float before = distance();
  Pass(1);
  // The hero stands still, so the distance shrinks in one second by just the walking speed.
  EXPECT_NEAR(before - distance(), doom->walkSpeed, 0.2f);
}

// One way to die: jumps says whether the hero leaps as it comes near, doom_goes whether the
// monster is destroyed right after it has caught him.
struct End {
  const char* name;
  bool jumps, doom_goes;
};
class DoomDeathTest : public DoomTest, public testing::WithParamInterface<End> {};

// A death ends even if its monster doesn't live to see that.
TEST_P(DoomDeathTest, EndsInAnotherLife) {
  Wake({20, 20});
  while (distance() > 8) Pass(0.1f);
  // A short press on the jump key, at a distance of about 8.
  if (GetParam().jumps) Hold("W", 0.1f);
  for (int i = 0; i < 100 && !HeroController::heroDied; ++i) Pass(0.02f);
  ASSERT_TRUE(HeroController::heroDied);
  EXPECT_TRUE(doom->IsKillingHero());
  // Whoever jumps is caught from further away, beyond 5.5; whoever stays on the ground only when
  // it is closer.
  EXPECT_EQ(distance() > 5.5f, GetParam().jumps);
  if (GetParam().doom_goes) Destroy(doom->object());
  Pass(0.6f);
  // The Ref is empty if the monster was destroyed above. The checks of World::death below apply in
  // either case.
  if (doom) {
    EXPECT_EQ(state(), "eating") << "its jaws shut over him, wherever he was";
    EXPECT_NEAR(distance(), 4.25f, 0.1f);
  }
  EXPECT_FALSE(World::death);
  // World::death must not be set 0.6 seconds after the catch, but must be after 1.7.
  Pass(1.1f);
  EXPECT_TRUE(World::death);
}

INSTANTIATE_TEST_SUITE_P(Ends, DoomDeathTest,
                         testing::Values(End{"Eaten", false, false}, End{"Roared", true, false},
                                         End{"EatenByOneThatGoes", false, true},
                                         End{"RoaredByOneThatGoes", true, true}),
                         [](const auto& end) { return std::string(end.param.name); });

TEST_F(DoomTest, ForgetsWhomItCantSeeAndStopsAtWhatHidesHim) {
  Wake({30, 20});
  // Stands between the two. It is 2 wide around x = 10, so its right side is at 11, and the
  // monster halts 3.8 before it, at 14.8.
  Ref<Object> stone = MakeFloor("stone", {10, 8}, {2, 8});
  Pass(8);
  EXPECT_FALSE(HeroController::heroDied);
  EXPECT_NEAR(doom->transform().position().x, 11 + 3.8f, 0.1f);
  // Nothing hides the hero any longer, and the monster sets out again by itself.
  Destroy(stone);
  Pass(4);
  EXPECT_TRUE(HeroController::heroDied);
}

TEST_F(DoomTest, KeepsTheHeroAtADistanceAndLetsHimGoWithIt) {
  Wake({12, 20});
  while (distance() > 4.4f) Pass(0.02f);
  // Close to the hero it closes the way on its own side only; he can still go left.
  EXPECT_TRUE(hero->virtualWallRight);
  EXPECT_FALSE(hero->virtualWallLeft);
  Destroy(doom->object());
  Pass(0.1f);
  // The wall must go with the monster, or the hero would be stopped by nothing.
  EXPECT_FALSE(hero->virtualWallRight);
}

TEST_F(DoomTest, ComesWhereTheMusicStopsAndGoesWhereItReturns) {
  // The monster silences the music only under this rule.
  LetHold({Rule::doom_stops_music});
  GameFlow& menu = MakeObject("menu")->Add<GameFlow>();
  menu.menuType = GameFlow::GAME_MENU;
  Menu::gameStarted = true;
  Menu::menuActive = false;
  Instantiate(Load<Template>("audio_mixer"));
  // Menu loads and turns up this music below, so it has to be there first.
  World::Instance()->baseMusicAudio = Instantiate(Load<Template>("base_music"))->Get<Audio>();
  Pass(0.1f);
  Menu::LoadMainMusicAudio(true);
  Menu::MusicVolumeUp(true);
  Wake({40, 20});
  EXPECT_FALSE(Menu::playingMusic);
  // The stone parts them again: the music returns while the hero is hidden and stops within half a
  // second once the stone is gone.
  Ref<Object> stone = MakeFloor("stone", {10, 8}, {2, 8});
  Pass(5);
  EXPECT_TRUE(Menu::playingMusic);
  EXPECT_GT(Menu::MusicVolume(), 0.5f);
  Destroy(stone);
  Pass(0.5f);
  EXPECT_FALSE(Menu::playingMusic);
}

TEST_F(DoomTest, LeavesAPlaceWhereNobodyIsToBeSeen) {
  Wake({30, 20});
  MakeFloor("stone", {4, 8}, {2, 8});
  // Lies on its way to the stone. As the hero is out of sight, the monster turns back to the right
  // here instead of walking on.
  Instantiate(Load<Template>("turning_point"), {10, 0, 0});
  Pass(5);
  EXPECT_EQ(doom->direction, 1);
  EXPECT_FALSE(HeroController::heroDied);
}

// He leaps over its head, and runs; or a stone stands behind it, which it can't hear through.
TEST_F(DoomTest, TurnsRoundToWhoeverHasGotOverIt) {
  for (bool hidden : {false, true}) {
    Wake({30, 20});
    while (distance() > 10) Pass(0.1f);
    Ref<Object> stone;
    // Covers the stretch from 7 to 9 to the right of the monster, between it and the hero, who is
    // put down at 12.
    if (hidden) stone = MakeFloor("stone", {x() + 8, 8}, {2, 8});
    hero->transform().SetPosition({x() + 12, 3, 0});
    Pass(1.5f);
    EXPECT_EQ(doom->direction, hidden ? -1 : 1);
    // Puts things back for the second round: the hero must be on the left again before the next
    // monster is woken.
    hero->transform().SetPosition({0, 0, 0});
    Destroy(doom->object());
    if (stone) Destroy(stone);
    Pass(0.1f);
  }
}

TEST_F(DoomTest, ScratchesAtTheStoneThatHidesHim) {
  Wake({20, 20});
  MakeFloor("stone", {4, 8}, {2, 8});
  Pass(4);
  bool scratches = false;
  // The scratching comes at no fixed moment, so it is looked for every tenth of a second for up to
  // twelve seconds.
  for (int i = 0; i < 120 && !scratches; ++i) {
    Pass(0.1f);
    scratches = state() == "scratching";
  }
  EXPECT_TRUE(scratches);
}

TEST_F(DoomTest, StopsBehindAnother) {
  Wake({20, 20});
  MakeFloor("stone", {4, 8}, {2, 8});
  // Wake overwrites doom, so the first monster is kept here; x() means the second one from then
  // on.
  Ref<DoomMonster> first = doom;
  Pass(2);
  Wake({40, 20});
  Pass(5);
  // The first halts about 3.8 before the stone, whose side is at 5, so near 8.8; the second keeps
  // 8.5 behind it, near 17.3.
  EXPECT_NEAR(x() - first->transform().position().x, 8.5f, 0.3f);
  float before = x();
  Destroy(first->object());
  Pass(3);
  EXPECT_LT(x(), before - 5) << "the way is free";
}

TEST_F(DoomTest, IsSwallowedByALie) {
  Wake({30, 20});
  Component& lie = MakeObject("lie")->Add<InkularityCheck>();
  // Runs on the lie and not on the monster, which is inactive by the end of it.
  lie.Run(doom->GoToInkularity(0.3f, 0));
  Pass(2);
  EXPECT_FALSE(doom->object().active());
  EXPECT_EQ(doom->transform().position(), World::inactiveMonstersPosition);
}

TEST_F(DoomTest, SleepsOnWhenItIsWokenTwice) {
  Wake({30, 20});
  // A second Activate must not start a second walk: in the next second it covers its walking speed
  // once, not twice.
  doom->Activate();
  float before = x();
  Pass(1);
  EXPECT_NEAR(before - x(), doom->walkSpeed, 0.2f);
}

// Whatever becomes of it, he can go where he likes.
TEST_F(DoomTest, DiesUnderAStoneAndArmsWhatItKeptShut) {
  Ref<Object> door = MakeObject("door");
  door->SetTag("inactive_trigger");
  door->Add<BoxCollider>().SetEnabled(false);
  Wake({20, 20});
  // It is to stay where it is put, close enough to the hero to hold up the wall.
  doom->walkSpeed = 0;
  Pass(0.1f);
  doom->transform().SetPosition({4.48f, 0, 0});
  Pass(0.1f);
  ASSERT_TRUE(hero->virtualWallRight);
  // One unit beside its middle, to see that the dying monster is moved under the stone.
  Ref<Object> stone = DropStone({x() + 1, 12});
  for (int i = 0; i < 200 && !doom->smashMonster; ++i) Pass(0.02f);
  Pass(0.7f);
  EXPECT_EQ(state(), "dying");
  EXPECT_NEAR(x(), stone->transform().position().x, 0.05f);
  // Its death gives back what it had blocked: the wall at the hero goes, and the door's collider
  // is switched on and loses its tag.
  EXPECT_FALSE(hero->virtualWallRight);
  EXPECT_TRUE(door->Get<BoxCollider>()->enabled());
  EXPECT_EQ(door->tag(), "Untagged");

  // Held separately, because the monster itself is moved far below while the object with its
  // animator stays on the ground.
  Ref<Object> letters = &doom->animator->object();
  Pass(2);
  EXPECT_EQ(doom->transform().position(), vec3(0, -100, 0));
  EXPECT_NEAR(letters->transform().position().y, 0, 0.05f) << "its letters stay";
  EXPECT_FALSE(HeroController::heroDied);
  // The remains are listed here, and destroying the list stands in for the new beginning that
  // clears them away.
  for (const Ref<Object>& left : World::destroyOnDeathAdditionalGameObjects) Destroy(left);
  Pass(0.1f);
  EXPECT_FALSE(letters) << "until he begins anew";
}

TEST_F(DoomTest, WalksThroughALeverThatCanBePulledAfterwards) {
  Ref<Object> lever = Instantiate(Load<Template>("machines/lever"), {14, 0, 0});
  Wake({30, 20});
  while (x() > 14) Pass(0.02f);
  // The lever's collider is off while the monster passes, and on again once the monster has gone.
  EXPECT_FALSE(lever->Get<BoxCollider>()->enabled());
  Destroy(doom->object());
  Pass(2);
  EXPECT_TRUE(lever->Get<BoxCollider>()->enabled());
}

using Switch = MonsterReactionSwitch;
// A switch and what becomes of it: the reaction it asks for, the side it works from, the state
// that must follow, and whether the monster is still moving in that state.
struct Order {
  const char* name;
  const char* what;
  Switch::TriggerSide side;
  const char* state;
  bool goes_on;
};
class DoomOrderTest : public DoomTest, public testing::WithParamInterface<Order> {};

TEST_P(DoomOrderTest, IsFollowed) {
  Wake({30, 20});
  Tell(GetParam().what, 12, GetParam().side);
  // The monster comes from the right and meets the switch at 12 first. If that one is for the
  // other side or for other monsters, it walks on to this one and leaps away, which is why two of
  // the cases expect that state.
  Tell("Doom_Jumpaway", 11);  // is too late if something holds it
  for (int i = 0; i < 200 && state() != GetParam().state; ++i) Pass(0.02f);
  Pass(0.3f);
  EXPECT_EQ(state(), GetParam().state);
  float before = x();
  Pass(0.2f);
  // Compared exactly: a state that holds the monster in place must not move it at all.
  EXPECT_EQ(before != x(), GetParam().goes_on);
}

INSTANTIATE_TEST_SUITE_P(
    Orders, DoomOrderTest,
    testing::Values(
        Order{"ToLeap", "Doom_Jumpaway", Switch::left, "leaping away", false},
        Order{"ToRam", "Doom_Ram_Reaction", Switch::left, "ramming", false},
        Order{"ToRamFromTheOtherSide", "Doom_Ram_Reaction", Switch::Right, "leaping away", false},
        Order{"ToBurstIn", "Doom_BreakWall_Reaction", Switch::left, "bursting in", true},
        Order{"ToFall", "Doom_Fall", Switch::left, "tumbling", true},
        Order{"MeantForOthers", "Stop", Switch::left, "leaping away", false}),
    [](const auto& order) { return std::string(order.param.name); });

TEST_F(DoomTest, RamsEachTimeAnotherWayAndLooksForHimAfterwards) {
  Wake({30, 20});
  Tell("Doom_Ram_Reaction", 12);
  std::string blows;
  for (int i = 0; i < 400; ++i) {
    Pass(0.02f);
    // A blow lasts for many steps, so a letter is added only when the kind changes. Alternating
    // blows give "rkrk", while one kind alone would never get beyond a single letter.
    if (state() == "ramming" && !blows.ends_with('r')) blows += 'r';
    if (state() == "kicking" && !blows.ends_with('k')) blows += 'k';
  }
  EXPECT_GE(blows.size(), 4u) << blows;
  // Ends the ramming, after which it must find its way to the hero again.
  doom->EndDoomJump();
  Pass(5);
  EXPECT_TRUE(HeroController::heroDied);
}

TEST_F(DoomTest, DiesOfAFall) {
  // The floor is replaced by two with a gap from 10 to 20, and a third one 12 below. The switch at
  // 21 lies just before the gap on the monster's side.
  for (const Ref<Object>& floor : FindAllTagged("ground")) Destroy(floor);
  MakeFloor("ground", {0, 0}, {20, 2});
  MakeFloor("ground", {40, 0}, {40, 2});
  MakeFloor("ground", {15, -12}, {30, 2});
  Wake({36, 20});
  Tell("Doom_Fall", 21);
  Pass(4);
  EXPECT_EQ(state(), "dying");
  EXPECT_NEAR(doom->transform().position().y, -12, 0.1f);
}

TEST_F(DoomTest, ReachesWhoIsFarBelowOnlyByFallingOnHim) {
  // Spans 10 to 30 at a height of 8. The hero stands below, left of its end, and must stay alive
  // until the monster has come over the edge.
  MakeFloor("ground", {20, 8}, {20, 1});
  hero->transform().SetPosition({6, 0.1f, 0});
  Wake({20, 30});
  while (doom->transform().position().y > 7) {
    ASSERT_FALSE(HeroController::heroDied);
    Pass(0.02f);
  }
  Pass(1);
  EXPECT_TRUE(HeroController::heroDied);
}

TEST_F(DoomTest, KillsNobodyWhoHasWonTheLastFight) {
  World::bossFightWon = true;
  Wake({12, 20});
  Pass(3);
  EXPECT_FALSE(HeroController::heroDied);
  // Static, so it is put back by hand for the tests that follow.
  World::bossFightWon = false;
}

TEST_F(DoomTest, TwoOfThemKeepHimBetweenThemUntilBothHaveGone) {
  Wake({13, 20});
  Ref<DoomMonster> first = doom;
  doom = Instantiate(Load<Template>("monsters/doom"), {-13, 20, 0})->Get<DoomMonster>();
  doom->walkAfterLanding = true;
  doom->Activate();
  // Stopped first, so that only the second one moves while it falls in; then both are placed 4.4
  // from the middle, one on each side.
  first->walkSpeed = 0;
  Pass(3);
  first->transform().SetPosition({4.4f, 0, 0});
  doom->walkSpeed = 0;
  doom->transform().SetPosition({-4.4f, 0, 0});
  Pass(0.1f);
  EXPECT_TRUE(hero->virtualWallLeft && hero->virtualWallRight);
  Destroy(first->object());
  Pass(0.1f);
  EXPECT_TRUE(hero->virtualWallLeft);
  // Each monster accounts for its own side: the left wall stays when the right one is released.
  EXPECT_FALSE(hero->virtualWallRight);
}

TEST_F(DoomTest, LeapsOutOfTheFightWhenHeIsInTheTunnelAndComesBackAboveHim) {
  // A region is bounded by the places of two child objects, its lower left and its upper right
  // corner.
  auto region = [](vec2 from, vec2 to) {
    Ref<Object> object = MakeObject("region");
    auto& region = object->Add<Intervall>();
    region.min = &MakeObject("min", object)->transform();
    region.max = &MakeObject("max", object)->transform();
    region.min->SetPosition(from);
    region.max->SetPosition(to);
    return Ref<Intervall>(&region);
  };
  Arena& fight = MakeObject("fight")->Add<Arena>();
  fight.gatesAnimator = &fight.object().Add<Animator>();
  // The two regions don't overlap: the tunnel reaches up to 3, and the platforms begin at 5. The
  // height of the hero thus tells which one he is in.
  fight.underground = region({-50, -1}, {50, 3});
  fight.platformIntervall = region({-50, 5}, {50, 20});

  doom = Instantiate(Load<Template>("monsters/doom"), {30, 0, 0})->Get<DoomMonster>();
  // Brought in by the fight instead of by Wake, since it needs to know the regions.
  doom->OnSpawned(fight);
  EXPECT_GT(doom->transform().scale().x, 0) << "it looks to the left, where it goes";
  Tell("Doom_Boss_Reactions", 18);
  Pass(3);
  EXPECT_TRUE(doom->JumpedAway());
  // The new floor is at 6, so the hero now stands in the upper region. That brings the monster
  // back over his x, from where it falls on him.
  MakeFloor("ground", {-10, 6}, {20, 1});
  hero->transform().SetPosition({-10, 6.1f, 0});
  Pass(0.1f);
  EXPECT_FALSE(doom->JumpedAway());
  EXPECT_NEAR(x(), -10, 0.5f);
  Pass(2.5f);
  EXPECT_TRUE(HeroController::heroDied) << "it fell on him";
}

}  // namespace
