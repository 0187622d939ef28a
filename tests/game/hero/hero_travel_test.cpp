/*
 * Plays timed keys to the hero in his own scene, without a window, and checks where he ends up and
 * what still holds him. The journeys are a table: each row is set down at its start, given its
 * keys, run for its time and compared with a box. The other tests break into a vault, a climb or a
 * hang with a rope, a letter, a call or death. They share one order: place him, let him settle,
 * play the keys, then count frames. At 30 frames a second, 45 frames are 1.5 s.
 */
#include "engine/input/input.h"
#include "game/hero/hero_controller.h"
#include "tests/playground.h"

namespace {

// The hero's own scene has a place for each of his travels; keys alone take him through them.
struct Journey {
  const char* name;
  vec2 from;
  // One event a line: the second at which it happens, counted from the moment the keys are played,
  // then the key and what it does.
  const char* keys;
  float seconds;
  vec2 least, most;  // where he stands then
  // Lets a failing test print the name of the journey instead of its raw bytes.
  friend std::ostream& operator<<(std::ostream& out, const Journey& j) { return out << j.name; }
};

class HeroTravelTest : public Playground, public testing::WithParamInterface<Journey> {
 protected:
  HeroTravelTest() { Engine::Begin({.scene = "hero", .saves = folder_, .headless = true}); }
  ~HeroTravelTest() override { Engine::End(); }
};
// Several places are tried both with the key let go in time and with it held on, and both must end
// at nearly the same spot. On the ladder D is up at 0.42 s in one row and only at 2.6 s in the
// other, yet he stands at about 106 in both. Without Up he walks past and stays at 100.
INSTANTIATE_TEST_SUITE_P(
    Places, HeroTravelTest,
    testing::Values(
        Journey{"ladder",
                {103, 100},
                "0 key D down\n0.42 key D up\n0.5 key Up down\n2.9 key Up up\n3 key D down\n3.3 "
                "key D up",
                5,
                {106.4f, 105.9f},
                {113, 106.1f}},
        Journey{"ladder, pushing on all the while",
                {103, 100},
                "0 key D down\n0.5 key Up down\n2.6 key D up\n2.6 key Up up",
                4,
                {106.4f, 105.9f},
                {113, 106.1f}},
        Journey{"ladder, walked past",
                {103, 100},
                "0 key D down\n1.5 key D up",
                3,
                {108, 99.9f},
                {116, 100.1f}},
        Journey{
            "low wall", {114, 100}, "0 key D down\n1 key D up", 3, {117, 101.4f}, {119.5f, 101.6f}},
        Journey{"edge",
                {122, 100},
                "0 key D down\n0.25 key W tap\n1.2 key D up\n1.6 key W down\n1.8 key W up",
                4,
                {126, 104.5f},
                {128, 104.7f}},
        Journey{"edge, pushing on all the while",
                {122, 100},
                "0 key D down\n0.25 key W tap\n1.8 key D up",
                4,
                {126, 104.5f},
                {129, 104.7f}},
        Journey{"edge, and down again",
                {122, 100},
                "0 key D down\n0.25 key W tap\n1 key D up\n1.6 key S down\n2 key S up",
                4,
                {123, 99.9f},
                {126, 100.1f}},
        Journey{"edge, from its top, and up again",
                {126.6f, 104.7f},
                "0 key S down\n1.2 key S up\n2 key W down\n2.2 key W up",
                4,
                {126, 104.5f},
                {128, 104.7f}},
        Journey{"edge, all the way down",
                {126.6f, 104.7f},
                "0 key S down\n0.2 key S up\n1.5 key S down\n1.7 key S up",
                4,
                {124, 99.9f},
                {126, 100.1f}},
        Journey{"rope",
                {131, 104.7f},
                "0 key D down\n0.3 key W tap\n1.4 key D up\n2 key A down\n2.7 key A up\n"
                "2.8 key D down\n4.2 key W tap\n5 key D up",
                6,
                {144, 99.9f},
                {160, 100.1f}}),
    [](const auto& info) {
      std::string name = info.param.name;
      // GoogleTest takes no spaces or commas in these names, so "ladder, walked past" becomes
      // "ladderwalkedpast". Two journeys must still differ once only letters and digits are left.
      std::erase_if(name, [](char c) { return !std::isalnum(c); });
      return name;
    });

TEST_P(HeroTravelTest, TakesHimThereAndLeavesHimFree) {
  const Journey& journey = GetParam();
  Ref<HeroController> hero = FindTagged("Player")->Get<HeroController>();
  hero->transform().SetPosition(journey.from);
  // He settles on the ground first, so the times of the keys count from a standing hero.
  Frames(45, 1 / 30.0f);
  Input::Play(journey.keys);
  Frames(static_cast<int>(journey.seconds * 30), 1 / 30.0f);

  vec2 place = hero->transform().position();
  // The inner brackets keep the comma between the braces from splitting the macro's arguments.
  EXPECT_TRUE((Bounds{journey.least, journey.most}.Contains(place))) << place.x << ", " << place.y;
  const Body& body = *hero->thisRigidBody;
  // Reaching the place isn't enough: ladder, edge and rope must each give back his weight, drag,
  // colliders and freedom to move, or the next thing he does would go wrong.
  EXPECT_FALSE(body.kinematic);
  EXPECT_EQ(body.gravityScale, hero->originalGravityScale);
  EXPECT_EQ(body.drag, hero->originalDrag);
  EXPECT_EQ(hero->transform().angle(), 0);
  EXPECT_EQ(hero->lerpIndex, 0);
  EXPECT_TRUE(hero->collidersActive);
  EXPECT_FALSE(hero->blockMovent || hero->blockHorizontalMovement || hero->blockJump);
  EXPECT_TRUE(Physics::LayersMeet(20, 8));
  EXPECT_EQ(faults, std::vector<std::string>());
}

struct HeldTest : Playground {
  HeldTest() { Engine::Begin({.scene = "hero", .saves = folder_, .headless = true}); }
  ~HeldTest() override { Engine::End(); }
};

// A scene begins while he vaults: he must stand still until it frees him.
TEST_F(HeldTest, ASceneThatBeginsDuringAVaultHoldsHim) {
  Ref<HeroController> hero = FindTagged("Player")->Get<HeroController>();
  hero->transform().SetPosition(vec2{114, 100});
  Frames(45, 1 / 30.0f);
  // D is never let go, so if the hold failed he would run on.
  Input::Play("0 key D down");
  // Gives the vault four seconds to begin; the count stays below 120 only if it was seen.
  int frames = 0;
  while (hero->way != HeroController::Way::Vault && frames++ < 120) Frames(1, 1 / 30.0f);
  ASSERT_LT(frames, 120);
  hero->BlockMovementToIdle();
  float there = 0;
  for (int i = 0; i < 120; ++i) {
    Frames(1, 1 / 30.0f);
    // The first 21 frames, 0.7 s, leave the vault time to end. From there he may drift no more
    // than 0.3 in the remaining 99.
    if (i == 20) there = hero->transform().position().x;
  }
  EXPECT_NEAR(hero->transform().position().x, there, 0.3f);
  EXPECT_TRUE(hero->blockMovent);
}

// A rope swings to him just as he pushes himself off the ladder.
TEST_F(HeldTest, WhoLeapsFromALadderToARopeIsPushedNoMore) {
  Ref<HeroController> hero = FindTagged("Player")->Get<HeroController>();
  hero->transform().SetPosition(vec2{103, 100});
  Frames(45, 1 / 30.0f);
  Input::Play("0 key D down\n0.42 key D up\n0.5 key Up down\n2 key Up up\n2.5 key A down");
  int frames = 0;
  while (!hero->getOutOfLadder && frames++ < 150) Frames(1, 1 / 30.0f);
  // The rope is moved the moment the push begins, so it catches him while getOutOfLadder is still
  // set. Half a second later that must be gone, or it would go on pushing him along the rope.
  FindNamed("rope")->transform().SetPosition(vec2(hero->transform().position()) + vec2{0, 5});
  Frames(1, 1 / 30.0f);
  ASSERT_EQ(hero->way, HeroController::Way::Rope);
  Frames(15, 1 / 30.0f);
  EXPECT_FALSE(hero->getOutOfLadder);
}

// He ran to it over an edge, and for a moment he may still jump as if he stood there.
TEST_F(HeldTest, TheRopeThatHeLeavesLetsHimGo) {
  Ref<HeroController> hero = FindTagged("Player")->Get<HeroController>();
  for (const char* leaves : {"W", "S"}) {
    SCOPED_TRACE(leaves);
    hero->transform().SetPosition(vec2{108, 100});
    // He stands on the ground for two seconds and is then lifted straight into the air, so the
    // rope gets him right after he stood.
    Frames(60, 1 / 30.0f);
    hero->transform().Translate({0, 14});
    FindNamed("rope")->transform().SetPosition(vec2(hero->transform().position()) + vec2{0, 5});
    Frames(15, 1 / 30.0f);
    ASSERT_TRUE(hero->Is(Hero::Way::Rope));
    Input::Play(std::string("0 key ") + leaves + " tap");
    Frames(2, 1 / 30.0f);
    // Each of the ten frames is checked, as a rope that caught him again and lost him once more
    // would pass a single look at the end.
    for (int i = 0; i < 10; ++i, Frames(1, 1 / 30.0f))
      EXPECT_FALSE(hero->Is(Hero::Way::Rope)) << "it has caught him again after " << i << " frames";
  }
}

TEST_F(HeldTest, ARopeSwingsPastWhoeverStandsThereUntilHeJumps) {
  Ref<HeroController> hero = FindTagged("Player")->Get<HeroController>();
  hero->transform().SetPosition(vec2{108, 100});
  Frames(60, 1 / 30.0f);
  FindNamed("rope")->transform().SetPosition(vec2(hero->transform().position()) + vec2{0, 5});
  // For half a second the rope is within reach, but he has his feet on the ground. The same rope
  // takes him once the jump has lifted him off.
  Frames(15, 1 / 30.0f);
  EXPECT_FALSE(hero->Is(Hero::Way::Rope));
  Input::Play("0 key W tap");
  Frames(10, 1 / 30.0f);
  EXPECT_TRUE(hero->Is(Hero::Way::Rope));
}

// He leans on a letter, and a rope swings to him.
TEST_F(HeldTest, WhoLetsGoOfALetterForARopeCanLeapOffIt) {
  Ref<HeroController> hero = FindTagged("Player")->Get<HeroController>();
  hero->transform().SetPosition(vec2{108, 100});
  Instantiate(Load<Template>("letters/n"), vec3(109.6f, 101, 0));
  Frames(60, 1 / 30.0f);
  // All keys are planned ahead. Space goes down at 0.3 s, frame 9, so he grips the letter by frame
  // 11; the tap of W at 1.5 s, frame 45, comes when he has long been on the rope, some 31 frames
  // into the wait below.
  Input::Play("0 key D down\n0.1 key D up\n0.3 key Space down\n1.5 key W tap");
  Frames(11, 1 / 30.0f);
  ASSERT_TRUE(hero->HoldsOn());
  FindNamed("rope")->transform().SetPosition(vec2(hero->transform().position()) + vec2{0, 5});
  Frames(3, 1 / 30.0f);
  ASSERT_TRUE(hero->Is(Hero::Way::Rope));
  int frames = 0;
  while (hero->Is(Hero::Way::Rope) && frames < 60) Frames(1, 1 / 30.0f), ++frames;
  EXPECT_LT(frames, 60);
}

// A level can throw him off his ladder, to whichever side.
TEST_F(HeldTest, ALadderLosesHimWhereALevelSaysSo) {
  Ref<HeroController> hero = FindTagged("Player")->Get<HeroController>();
  auto climb = [&] {
    hero->transform().SetPosition(vec2{103, 100});
    Frames(45, 1 / 30.0f);
    // Up is let go at 1.2 s and he is looked at after 50 frames, about 1.7 s, so he has to stay on
    // the ladder without a key.
    Input::Play("0 key D down\n0.42 key D up\n0.5 key Up down\n1.2 key Up up");
    Frames(50, 1 / 30.0f);
    return hero->Is(Hero::Way::Ladder);
  };
  for (const char* call : {"ExitLadderToTheLeft", "ExitLadderToTheBottom"}) {
    ASSERT_TRUE(climb());
    float ladder = hero->transform().position().x;
    hero->object().Send(call);
    Frames(40, 1 / 30.0f);
    EXPECT_FALSE(hero->Is(Hero::Way::Ladder)) << call;
    // One call throws him to the left and the other drops him straight down; the small margin lets
    // both pass, but not a fall to the right.
    EXPECT_LT(hero->transform().position().x, ladder + 0.1f);
    EXPECT_NEAR(hero->transform().position().y, 100, 0.1f);
  }
}

// He may touch it while the key that leads him there is still on its way down.
TEST_F(HeldTest, ALadderKeepsWhomeverAFreshPushBroughtThere) {
  Ref<HeroController> hero = FindTagged("Player")->Get<HeroController>();
  int caught = 0;
  // Moves his start nearer by a tenth each time, so that he touches the ladder at different
  // moments of the push.
  for (float x = 104; x < 106.5f; x += 0.1f) {
    hero->transform().SetPosition(vec2{x, 100});
    Frames(20, 1 / 30.0f);
    if (hero->Is(Hero::Way::Ladder)) break;  // so near that it needs no push
    Input::Play("0 key D down\n0 key Up down\n0.3 key D up\n0.7 key Up up");
    bool touched = false;
    // Remembers a touch even if he loses the ladder again, so the check below can tell that he was
    // caught and not kept.
    for (int i = 0; i < 15; ++i) Frames(1, 1 / 30.0f), touched |= hero->Is(Hero::Way::Ladder);
    caught += touched;
    EXPECT_EQ(hero->Is(Hero::Way::Ladder), touched) << "from " << x;
    Frames(10, 1 / 30.0f);
    hero->object().Send("ExitLadderToTheBottom");
  }
  // Without this the test would also pass if he had never reached the ladder.
  EXPECT_GT(caught, 0);
}

// His head doesn't get over it, but his hands do.
TEST_F(HeldTest, HeTakesHoldOfWhateverEdgeHisHandsReach) {
  // The edge and what he hangs on are raised by the same amount, so they still fit together. He
  // stood at 104.5 or more on the old top; 0.9 higher makes the 105.4 that is asked for below.
  for (Ref<Object> part : {FindNamed("cliff"), FindTagged("cliff_hanger")})
    part->transform().Translate({0, 0.9f});
  Ref<HeroController> hero = FindTagged("Player")->Get<HeroController>();
  hero->transform().SetPosition(vec2{124, 100});
  Frames(45, 1 / 30.0f);
  Input::Play("0 key D down\n0.25 key W tap");
  Frames(60, 1 / 30.0f);
  EXPECT_GT(hero->transform().position().y, 105.4f);
}

// An edge that shakes him off holds him again a second later.
TEST_F(HeldTest, WhoIsShakenOffAnEdgeFallsAndCanHangThereAgain) {
  Ref<HeroController> hero = FindTagged("Player")->Get<HeroController>();
  // Serves for both hangs. It puts him back on the ground and waits 1.5 s first, so by the second
  // time the one second of letting go is over.
  auto hang = [&] {
    hero->transform().SetPosition(vec2{122, 100});
    Frames(45, 1 / 30.0f);
    Input::Play("0 key D down\n0.25 key W tap\n1 key D up");
    Frames(60, 1 / 30.0f);
    return hero->HeroIsCliffHanging();
  };
  ASSERT_TRUE(hang());
  hero->Run(hero->ForceletgoOfCliffFor(1));
  Frames(30, 1 / 30.0f);
  EXPECT_FALSE(hero->HeroIsCliffHanging());
  EXPECT_NEAR(hero->transform().position().y, 100, 0.1f);
  EXPECT_TRUE(hang());
}

// Held on a ladder he stays where he is, and nobody climbs on who has died.
TEST_F(HeldTest, WhoIsHeldOrDeadClimbsNoFurther) {
  struct Climb {
    const char* name;
    vec2 from;
    const char *up, *on;
    bool dies;
  };
  // Up stays down at the end of these keys, so the ladder cases need no further key to try to
  // climb on. At the edge D is let go, and W has to be pressed anew.
  constexpr const char* kLadder = "0 key D down\n0.42 key D up\n0.5 key Up down";
  constexpr const char* kEdge = "0 key D down\n0.25 key W tap\n1 key D up";
  for (const Climb& climb : std::initializer_list<Climb>{
           {"held on a ladder", {103, 100}, kLadder, "", false},
           {"held at an edge", {122, 100}, kEdge, "0.5 key W down\n0.8 key W up", false},
           {"dead on a ladder", {103, 100}, kLadder, "", true},
           {"dead at an edge", {122, 100}, kEdge, "0.5 key W down\n0.8 key W up", true}}) {
    SCOPED_TRACE(climb.name);
    Ref<HeroController> hero = FindTagged("Player")->Get<HeroController>();
    hero->transform().SetPosition(climb.from);
    Frames(45, 1 / 30.0f);
    Input::Play(climb.up);
    Frames(34, 1 / 30.0f);
    ASSERT_FALSE(hero->Is(Hero::Way::OnFoot));
    float height = hero->transform().position().y;
    // He is held for one second and looked at after 29 frames, just before that ends. KillHero
    // runs only if BeginDeath agrees.
    if (!climb.dies) hero->BlockMovementForSeconds(1, true, true);
    else if (hero->BeginDeath("a test"))
      hero->Run(hero->KillHero({.deathType = "doom_death", .forceKill = true}));
    Input::Play(climb.on);
    Frames(29, 1 / 30.0f);
    // Only going up is ruled out; whoever is dead may fall.
    EXPECT_LT(hero->transform().position().y, height + 0.3f);
    Input::Play("0 key Up up");
    // Each case gets a fresh scene, as a death would carry over into the next. The hero must
    // therefore be looked up again in every round, and the last scene is ended by the fixture.
    Engine::End();
    Engine::Begin({.scene = "hero", .saves = folder_, .headless = true});
  }
}

}  // namespace
