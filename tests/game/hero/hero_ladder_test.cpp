#include "tests/game/hero/hero_stage.h"

namespace {

// A ladder in a pit, and the ledge beside its end.
struct Pit {
  const char* name;
  float ledge;          // above its floor
  float side;           // of the ladder, on which the ledge is
  float end;            // of the ladder, above the ledge
  bool letter = false;  // lies on the ledge, and half over the ladder
  friend std::ostream& operator<<(std::ostream& out, const Pit& pit) { return out << pit.name; }
};

struct LadderEndTest : HeroStage, testing::WithParamInterface<std::tuple<Pit, int>> {
  LadderEndTest() : HeroStage(static_cast<float>(std::get<1>(GetParam()))) {}
};

// Nobody has to know how high a ladder ends: a tap towards the ledge takes him up there.
TEST_P(LadderEndTest, LetsHimGetOntoTheLedgeBesideIt) {
  const Pit& pit = std::get<0>(GetParam());
  MakeFloor("ground", {10 + 5.6f * pit.side, pit.ledge}, {10, pit.ledge});
  Instantiate(Load<Template>("ladder/5"), vec3(10, pit.ledge + pit.end - 5, 0));
  if (pit.letter) Instantiate(Load<Template>("letters/e"), vec3(10 + pit.side, pit.ledge + 1, 0));
  Pass(1);
  hero->transform().SetPosition({10, 0.2f, 0});
  Pass(0.2f);
  ASSERT_TRUE(hero->Is(Hero::Way::Ladder));
  Hold("Up", 3);
  Pass(0.3f);
  Hold(pit.side < 0 ? "A" : "D", 0.2f);
  Pass(1.5f);
  EXPECT_NEAR(place().y, pit.ledge, 0.1f);
  EXPECT_FALSE(hero->Is(Hero::Way::Ladder));
}

// He only ran too far, and hangs with his soles where the ledge is.
using LadderBesideLedgeTest = HeroStage;
TEST_F(LadderBesideLedgeTest, LetsHimBackAtOnce) {
  MakeFloor("ground", {16, 5}, {10, 5});
  Instantiate(Load<Template>("ladder/6"), vec3(10, 0.2f, 0));
  hero->transform().SetPosition({12.5f, 5.1f, 0});
  Pass(0.5f);
  Hold("A", 1);
  ASSERT_TRUE(hero->Is(Hero::Way::Ladder));
  Hold("D", 0.2f);
  Pass(1.5f);
  EXPECT_FALSE(hero->Is(Hero::Way::Ladder));
  EXPECT_NEAR(place().y, 5, 0.1f);
}

// Where something comes after him he has no hand free to find out how one gets off.
TEST_F(LadderBesideLedgeTest, TakesHimUpThereWhenHeOnlyClimbsOn) {
  MakeFloor("ground", {15.6f, 5}, {10, 5});
  Instantiate(Load<Template>("ladder/6"), vec3(10, 0.2f, 0));
  hero->transform().SetPosition({10, 0.2f, 0});
  Pass(0.2f);
  ASSERT_TRUE(hero->Is(Hero::Way::Ladder));
  Hold("Up", 4);
  EXPECT_FALSE(hero->Is(Hero::Way::Ladder));
  EXPECT_NEAR(place().y, 5, 0.1f);
}

// He lets go of "up" with his soles below it, and pushes on towards it.
TEST_F(LadderBesideLedgeTest, TakesHimUpTheLastBitWhereHePushesToIt) {
  MakeFloor("ground", {15.6f, 5}, {10, 5});
  Instantiate(Load<Template>("ladder/6"), vec3(10, 0.2f, 0));
  for (float below : {1.1f, 0.6f, 0.1f}) {
    SCOPED_TRACE(below);
    hero->transform().SetPosition({10, 0.2f, 0});
    Pass(0.2f);
    ASSERT_TRUE(hero->Is(Hero::Way::Ladder));
    Press("Up");
    Press("D");
    while (place().y < 5 - below) Pass(frame_);
    LetGo("Up");
    Pass(1.5f);
    LetGo("D");
    EXPECT_FALSE(hero->Is(Hero::Way::Ladder));
    EXPECT_NEAR(place().y, 5, 0.1f);
  }
}

// It stands beside his road, and only holds whoever wants to go up.
using LadderOnRoadTest = HeroStage;
TEST_F(LadderOnRoadTest, HoldsWhoStopsOrPushesUpAndNobodyWhoRunsPast) {
  Instantiate(Load<Template>("ladder/5"), vec3(5, 0, 0));
  Press("D");
  float slowest = 100;
  while (place().x < 7) {
    Pass(frame_);
    if (place().x > 3) slowest = std::min(slowest, velocity().x);
  }
  LetGo("D");
  EXPECT_GT(slowest, 0.8f * hero->runningSpeed());
  for (const char* then : {"", "Up"}) {
    SCOPED_TRACE(then);
    hero->transform().SetPosition({0, 0.1f, 0});
    Pass(0.5f);
    Press("D");
    while (place().x < 4.9f) Pass(frame_);
    if (*then) Press(then);
    else LetGo("D");
    Pass(0.3f);
    EXPECT_TRUE(hero->Is(Hero::Way::Ladder));
    if (*then) LetGo(then);
    LetGo("D");
    Pass(0.1f);
  }
}

// Who stands at arm's length and pushes up wants to climb; who is farther away jumps, and so does
// who stands beside its upper end.
TEST_F(LadderOnRoadTest, IsTakenAtArmsLength) {
  Instantiate(Load<Template>("ladder/6"), vec3(5, 0, 0));
  MakeFloor("ground", {10.4f, 5}, {8, 1});
  const struct {
    vec2 from;
    bool climbs;
  } cases[] = {{{3.5f, 0.1f}, true}, {{2.5f, 0.1f}, false}, {{6.55f, 5.1f}, false}};
  for (const auto& [from, climbs] : cases) {
    SCOPED_TRACE(from.x);
    hero->transform().SetPosition(from);
    Pass(0.5f);
    ASSERT_FALSE(hero->Is(Hero::Way::Ladder));
    Hold("Up", 0.2f);
    EXPECT_EQ(hero->Is(Hero::Way::Ladder), climbs);
    Pass(1);
  }
}

TEST_F(LadderOnRoadTest, IsTakenByWhomAWallStopsBehindIt) {
  Instantiate(Load<Template>("ladder/6"), vec3(5, 0, 0));
  MakeFloor("ground", {7.2f, 2}, {1, 4});
  Press("D");
  Pass(1.5f);
  ASSERT_FALSE(hero->Is(Hero::Way::Ladder));
  Hold("Up", 0.2f);
  EXPECT_TRUE(hero->Is(Hero::Way::Ladder));
}

// It lets whoever leaps off its ledge fly by, and holds who falls short of that and reaches for it.
TEST_F(LadderBesideLedgeTest, HoldsWhoFallsShortOfTheLedgeAndPushesUp) {
  MakeFloor("ground", {4.2f, 5}, {10, 0.5f});
  Give("templates/fire_ladder.json", R"({"name": "ladder", "tag": "ladder", "layer": "zone",
      "LadderSetup": {"fromBelow": true},
      "BoxCollider": {"trigger": true, "offset": [0, 3], "size": [0.8, 6]}})");
  Resources::SetRoot(folder_);
  Instantiate(Load<Template>("fire_ladder"), vec3(10, 0.1f, 0));
  Resources::SetRoot("content");
  const struct {
    const char *who, *aside;
    vec2 from;
    float up;  // seconds
    bool holds;
  } cases[] = {{"falls short, and reaches for it", "A", {15.5f, 0.1f}, 0.8f, true},
               {"jumps up before it, too low", "A", {12.8f, 0.1f}, 0.5f, true},
               {"only falls short", "A", {15.5f, 0.1f}, 0.3f, false},
               {"stands before it", "", {10.2f, 0.1f}, 0.4f, true},
               {"leaps off the ledge", "D", {7.5f, 5.1f}, 0.8f, false}};
  for (const auto& [who, aside, from, up, holds] : cases) {
    SCOPED_TRACE(who);
    hero->transform().SetPosition(from);
    Pass(0.5f);
    if (*aside) Press(aside);
    Hold("Up", up);
    EXPECT_EQ(hero->Is(Hero::Way::Ladder), holds);
    Pass(0.5f);
    EXPECT_EQ(hero->Is(Hero::Way::Ladder), holds);
    if (*aside) LetGo(aside);
    Pass(2);
    hero->ExitLadder();
    Pass(2);
  }
}

INSTANTIATE_TEST_SUITE_P(Ends, LadderEndTest,
                         testing::Combine(testing::Values(Pit{"above", 4, -1, 1},
                                                          Pit{"level", 5, -1, 0},
                                                          Pit{"levelOnTheOtherSide", 5, 1, 0},
                                                          Pit{"aboveUnderALetter", 4, -1, 1, true},
                                                          Pit{"underALetter", 4, 1, 1, true}),
                                          testing::Values(30, 60, 144)),
                         [](const auto& info) {
                           return Log::Join(std::get<0>(info.param).name, std::get<1>(info.param));
                         });

}  // namespace
