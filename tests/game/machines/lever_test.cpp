/*
 * Makes levers from a template and works them as a player would, with timed key presses, or by
 * direct calls where a state is hard to reach by keys. A registered thing kind writes "on" or
 * "off" into the stage's log, and Take() hands back what has been written since it was last asked,
 * so the tests read the order of events as text. The fixture sets the hero and the gate before a
 * lever exists, because the lever refers to its things by name. Later tests put a blade or a
 * lifting platform in the gate's place and look at its state or height.
 */
#include "game/machines/lever.h"

#include "engine/ui/canvas.h"
#include "game/input/touch_joystick.h"
#include "game/machines/lever_platform.h"
#include "game/ui/mobile_manager.h"
#include "game/world/assets.h"
#include "tests/game/hero/hero_stage.h"

namespace {

// What a lever switches; it notes when.
const Register<ThingKind> kSwitched{{"switched", {.act = [](Assets&, bool on, const std::string&) {
                                       // Take() gives each report back as a line of its own, hence
                                       // the "on\n" and "off\n" expected below.
                                       Happens(on ? "on" : "off");
                                     }}}};

struct LeverTest : HeroStage {
  LeverTest() {
    // World's pointers to the hero are static, so they have to be aimed at this stage's hero
    // before a lever looks for him.
    World::hero = hero->object();
    World::myHeroController = hero;
    Ref<Object> gate = MakeObject("gate");
    // The guillotine tests measure from here: at x = 18.6 he is 1.4 units from the gate.
    gate->transform().SetPosition(vec2(20, 0));
    gate->Add<Assets>().assetType = Entered<ThingKind>("switched");
  }

  // Puts a lever of the given kind at x = 2. No frame passes between Instantiate and the settings,
  // so its first frame already finds kind, reset time and targets in place. A test that wants
  // other targets replaces listLeverAssets afterwards.
  static Ref<Lever> MakeLever(const char* kind, float reset_time = 2) {
    Ref<Lever> lever = Instantiate(Load<Template>("machines/lever"), vec3(2, 0, 0))->Get<Lever>();
    lever->gateType = Entered<LeverKind>(kind);
    lever->resetTime = reset_time;
    lever->listLeverAssets = {ThingRef("gate")};
    lever->leverPlatform = ThingRef("lift");
    return lever;
  }

  // He steps up to it, takes hold and leans back.
  void Pull(float seconds = 0.5f) {
    // The order matters: he must stand at the lever before Space goes down, and Space must stay
    // down while he leans back with A. The last 0.02 seconds let the stage see that Space is up.
    // With the default lean it all takes 0.3 + 0.4 + 0.5 + 0.02 = 1.22 seconds.
    Hold("D", 0.3f);
    Press("Space");
    Pass(0.4f);
    Hold("A", seconds);
    LetGo("Space");
    Pass(0.02f);
  }
};

// One row of the table below: a kind, its reset time and what the log must hold at three moments.
// Each entry of seen covers just the span since the moment before it.
struct Kind {
  const char* name;
  float reset_time;
  const char* seen[3];  // half a second, three and six seconds after it went over
  bool again;           // he can pull it then
};
// GoogleTest finds this by argument-dependent lookup and prints, say, "normal 5" for a row instead
// of its raw bytes.
void PrintTo(const Kind& kind, std::ostream* out) { *out << kind.name << ' ' << kind.reset_time; }
struct LeverKindTest : LeverTest, testing::WithParamInterface<Kind> {};

// Take() empties the log, so the three checks divide the time into windows. A reset time of 2 puts
// "off" into the second window, which ends at about three seconds, and a reset time of 5 puts it
// into the third.
TEST_P(LeverKindTest, SwitchesAndSpringsBack) {
  Ref<Lever> lever = MakeLever(GetParam().name, GetParam().reset_time);
  Pull();
  Pass(0.2f);
  EXPECT_EQ(Take(), GetParam().seen[0]);
  Pass(2.8f);
  EXPECT_EQ(Take(), GetParam().seen[1]);
  Pass(3);
  EXPECT_EQ(Take(), GetParam().seen[2]);
  EXPECT_EQ(lever->IsPullingAllowed(), GetParam().again);
  EXPECT_FALSE(hero->blockHorizontalMovement);
}
// The lever with 5 seconds has sprung back by the last check but can't be pulled yet. Toggle and
// "keep opened" both log nothing after "on", and differ in whether he may pull again.
INSTANTIATE_TEST_SUITE_P(Kinds, LeverKindTest,
                         testing::Values(Kind{"normal", 2, {"on\n", "off\n", ""}, true},
                                         Kind{"normal", 5, {"on\n", "", "off\n"}, false},
                                         Kind{"toggle", 0, {"on\n", "", ""}, true},
                                         Kind{"keep opened", 0, {"on\n", "", ""}, false}));

TEST_F(LeverTest, GivesALittleWhereItIsPushed) {
  Ref<Lever> lever = MakeLever("keep opened");
  // The angle at rest is read before he touches it, since the last check wants exactly this value
  // back.
  float rests = lever->thisTramsform->local_angle();
  Hold("D", 1);
  // Pushing tilts it by more than five degrees, yet makes no contact, so a push alone doesn't
  // count as a pull.
  EXPECT_LT(lever->thisTramsform->local_angle(), rests - 5);
  EXPECT_FALSE(lever->leverMadeKontakt);
  Pass(1);
  EXPECT_EQ(lever->thisTramsform->local_angle(), rests);
}

TEST_F(LeverTest, LetsHimPastWhoHasPulledItFlatAndStandsInHisWayAgain) {
  Ref<Lever> lever = MakeLever("normal", 1);
  Pull();
  // A short walk takes him into the space of the flattened lever. The two seconds that follow
  // outlast its reset time of 1, so by then his standing there is what keeps it from closing.
  Hold("D", 0.25f);
  Pass(2);
  EXPECT_NE(lever->object().layer(), World::letter) << "it closes around nobody";
  Hold("D", 1);
  EXPECT_GT(place().x, 4);
  // Once he is beyond it, the lever is back on the layer that it had to stay off while he stood in
  // it.
  EXPECT_EQ(lever->object().layer(), World::letter);
}

// Stands in for a timer and logs that it was started. The lever gets it as a ThingRef, and the
// description below lets ActivateTimer be found by its name.
struct Clock : Component {
  void ActivateTimer() { Happens("ticks"); }
  BOOST_DESCRIBE_CLASS(Clock, (Component), (ActivateTimer), (), ())
};
COMPONENTS(Clock);

// Adds a kind of lever from outside the lever's own code. Its follows hook runs after the gate was
// switched, which is why "on" comes before "rings".
const Register<LeverKind> kAlarm{{"alarm", {.follows = [](Lever&) { Happens("rings"); }}}};

TEST_F(LeverTest, TipsOffTheLetterThatComesDownOnIt) {
  MakeLever("normal");
  // It starts at 1.9, a little left of the lever's middle at 2, so ending up beyond 2 shows that
  // the lever tipped it over to the far side.
  Ref<LetterBehaviour> letter = MakeLetter("r", {1.9f, 4});
  Pass(2);
  EXPECT_NEAR(letter->transform().position().y, kAtRest, 0.1f);
  EXPECT_GT(letter->transform().position().x, 2) << "away from him, who has thrown it";
}

TEST_F(LeverTest, OfAKindOfItsOwnCanBePulledBeforeItHasBegun) {
  // Sent before a single frame has passed, so the pull has to be kept until the lever has started.
  MakeLever("alarm")->object().Send("PullFor", 0.2f);
  Pass(1);
  EXPECT_EQ(Take(), "on\nrings\n");
}

TEST_F(LeverTest, CanBeTakenOutOfPlayAndTellsAClock) {
  MakeObject("clock")->Add<Clock>();
  Ref<Lever> lever = MakeLever("keep opened");
  lever->myTimeManager = ThingRef("clock");
  // From here until ResetLeverProperties a full pull has no effect, and the log stays empty.
  lever->object().Send("ChangeLeverProperties");
  Pull();
  EXPECT_EQ(Take(), "") << "it is but a post";
  lever->object().Send("ResetLeverProperties");
  Hold("D", 0.5f);  // back to it
  Pull();
  Pass(0.2f);
  EXPECT_EQ(Take(), "on\nticks\n");

  // This takes effect within the call, as no time passes before the check.
  lever->object().Send("BlockHeroMovement", true);
  EXPECT_TRUE(hero->blockHorizontalMovement);
  lever->object().Send("BlockHeroMovement", false);
  hero->blockMovent = true;
  // This one works with a delay: he is still held after 0.1 seconds and free after 0.3.
  lever->object().Send("ResetBlockMovement");
  Pass(0.1f);
  EXPECT_TRUE(hero->blockMovent);
  Pass(0.2f);
  EXPECT_FALSE(hero->blockMovent);
  // He faces right although A was the last direction key held.
  EXPECT_TRUE(hero->facingRight);
}

TEST_F(LeverTest, IsSolidAgainBehindAMonsterUnlessItWasPulled) {
  for (bool pulled : {false, true}) {
    Ref<Lever> lever = MakeLever("keep opened");
    lever->disableCollidersOnActivation = true;
    // The collider is off for 0.65 seconds. Both branches below interrupt that wait, and the full
    // second after them outlasts it.
    lever->passable.By(Seconds(0.65f));
    Pass(0.1f);
    EXPECT_FALSE(lever->object().Get<Collider>()->enabled());
    // A pull with disableCollidersOnActivation set must leave the collider off for good. Switching
    // the object off in the middle of the wait must not, so after waking it has to be solid again.
    if (pulled) lever->PullFor(0.2f);
    else lever->object().SetActive(false);
    Pass(1);
    lever->object().SetActive(true);
    Pass(0.1f);
    EXPECT_EQ(lever->object().Get<Collider>()->enabled(), !pulled);
    // The next round makes its own lever at the same place, so this one has to go.
    Destroy(lever->object());
  }
}

TEST_F(LeverTest, HoldsWhoHoldsItAndNobodyLonger) {
  Ref<Lever> lever = MakeLever("keep opened");
  Hold("D", 0.3f);
  Press("Space");
  Pass(0.4f);
  // Pressed and not released, unlike in Pull(), so he is still holding the lever when it vanishes.
  Press("A");
  Pass(0.5f);
  EXPECT_TRUE(lever->leverMadeKontakt);
  EXPECT_TRUE(hero->blockHorizontalMovement);
  // This destroys the component and not its object, so the lever has to free him as it goes, with
  // both keys still down.
  Destroy(lever);
  Pass(0.1f);
  EXPECT_FALSE(hero->blockHorizontalMovement) << "it is gone";
}

TEST_F(LeverTest, IsLetGoByWhoeverJumps) {
  MobileManager& hud = MakeObject("hud")->Add<MobileManager>();
  // The touch controls are made as a child of an object with a Canvas.
  Ref<Object> sheet = MakeObject("sheet");
  sheet->Add<Canvas>();
  TouchJoystick& thumbs = MakeObject("touch", sheet)->Add<TouchJoystick>();
  MakeLever("keep opened");
  Hold("D", 0.3f);
  // The touch button takes the part that Space plays elsewhere. The jump button must then end the
  // hold and lift him in the same stroke.
  thumbs.ToogleButtonState();
  Pass(0.4f);
  EXPECT_TRUE(hero->pullLetter);
  hud.ActivateJumpButton();
  Pass(0.2f);
  EXPECT_FALSE(hero->pullLetter);
  EXPECT_GT(place().y, 1);
}

TEST_F(LeverTest, DropsItsBladeOnWhoComesBelow) {
  Ref<Lever> lever = MakeLever("guillotine");
  Pass(0.1f);
  // Nobody pulled: a guillotine raises its blade by itself as it starts.
  EXPECT_EQ(Take(), "on\n");
  // At 18.4 he is 1.6 units from the gate and nothing falls within 0.1 seconds. At 18.6 he is 1.4
  // away and it does, so the reach at which it drops at once lies between the two.
  hero->transform().SetPosition(vec2(18.4f, 0));
  Pass(0.1f);
  EXPECT_EQ(Take(), "");
  hero->transform().SetPosition(vec2(18.6f, 0));
  Pass(0.3f);
  EXPECT_EQ(Take(), "off\n");
  EXPECT_TRUE(lever->IsPullingAllowed());
}

// When his first pull dropped it, he took it for a trap.
TEST_F(LeverTest, DropsItsBladeAsSoonAsItSeesHimAndRaisesItWithHisFirstPullOrPush) {
  Ref<Object> blade = Instantiate(Load<Template>("machines/blade"), vec3(10, 0, 0));
  blade->SetName("blade");
  // Replaces the gate that MakeLever() has set, so this lever moves the real blade and its
  // animator can be asked for its state.
  MakeLever("guillotine")->listLeverAssets = {ThingRef("blade")};
  for (const char* moves : {"D", "A"}) {
    // Also the pause between the two rounds: the first has raised the blade, and it must have
    // fallen again before the second can show anything.
    Pass(5);
    EXPECT_EQ(blade->Get<Animator>()->state(), "fallen") << "before " << moves;
    Hold("D", 0.3f);
    Press("Space");
    Pass(0.4f);
    Hold(moves, 0.5f);
    LetGo("Space");
    Pass(1);
    EXPECT_EQ(blade->Get<Animator>()->state(), "dash") << moves;
  }
}

TEST_F(LeverTest, DropsItsBladeOnWhoStaysInItsLight) {
  MakeLever("guillotine");
  // He is 2.5 units away, farther than the 1.6 at which nothing fell at once. Staying there still
  // brings the blade down, some time between 0.4 and 0.9 seconds.
  hero->transform().SetPosition(vec2(17.5f, 0));
  Pass(0.4f);
  EXPECT_EQ(Take(), "on\n");
  Pass(0.5f);
  EXPECT_EQ(Take(), "off\n");
}

TEST_F(LeverTest, LetsHimPassAFallenBladeAndOneThatLiesFlat) {
  Ref<Object> blade = Instantiate(Load<Template>("machines/blade"), vec3(20, 0, 0));
  Ref<Lever> lever = MakeLever("guillotine");
  blade->SetName("blade");
  lever->listLeverAssets = {ThingRef("blade")};
  // Sets him down at the given x and lets him run for 0.7 seconds. heroDied isn't reset here, so
  // the run that kills him has to come last.
  auto passes = [&](float from) {
    hero->transform().SetPosition(vec2(from, 0.1f));
    Hold("D", 0.7f);
    return !HeroController::heroDied;
  };
  Pass(1);
  hero->transform().SetPosition(vec2(18.7f, 0.1f));
  Pass(1);
  EXPECT_EQ(blade->Get<Animator>()->state(), "fallen") << "beside him";
  EXPECT_TRUE(passes(18.7f));
  lever->PullFor(0.3f);
  Pass(1.5f);
  EXPECT_EQ(blade->Get<Animator>()->state(), "dash");
  EXPECT_TRUE(passes(18));
  // The pause arms it. The same run that was harmless right after the pull is deadly three seconds
  // later.
  Pass(3);
  EXPECT_FALSE(passes(17)) << "it is armed again";
}

TEST_F(LeverTest, LetsNobodyPastABladeThatLiesAcrossButHimWhoReturns) {
  Ref<Object> blade = Instantiate(Load<Template>("machines/blade"), vec3(20, 0, 0));
  blade->SetName("blade");
  Instantiate(Load<Template>("machines/fallen_blade"), vec3(20, 0, 0));
  Ref<Lever> lever = MakeLever("guillotine");
  lever->listLeverAssets = {ThingRef("blade")};
  // Tells how far he gets in one second, so a blocked way shows as an x short of the blade at 20.
  auto gets_to = [&](float from, const char* key) {
    hero->transform().SetPosition(vec2(from, 0.1f));
    Hold(key, 1);
    return hero->transform().position().x;
  };
  Pass(1);
  hero->transform().SetPosition(vec2(18.7f, 0.1f));
  Pass(1);
  // The way is shut from one side: from 18.7 he doesn't reach 20, but from 22 he gets back beyond
  // 18.
  EXPECT_LT(gets_to(18.7f, "D"), 20);
  EXPECT_LT(gets_to(22, "A"), 18);
  hero->transform().SetPosition(vec2(0, 0.1f));
  // Held down without release, so he keeps leaning on the lever at x = 2. The blade stirs as long
  // as he does and drops back once he lets go.
  Press("D");
  Pass(1);
  EXPECT_EQ(blade->Get<Animator>()->state(), "stirring") << "he pushes its lever";
  LetGo("D");
  Pass(0.5f);
  EXPECT_EQ(blade->Get<Animator>()->state(), "fallen");
  lever->PullFor(0.3f);
  Pass(1.5f);
  EXPECT_GT(gets_to(18, "D"), 22);
}

TEST_F(LeverTest, AFallenBladeThrowsALetterBackAndStopsNoneThatSlides) {
  Ref<Object> blade = Instantiate(Load<Template>("machines/blade"), vec3(20, 0, 0));
  blade->SetName("blade");
  MakeLever("guillotine")->listLeverAssets = {ThingRef("blade")};
  Pass(1);
  hero->transform().SetPosition(vec2(18.7f, 0.1f));
  Pass(1);
  // An assertion that ends the test, since the throws below mean nothing against a raised blade.
  ASSERT_EQ(blade->Get<Animator>()->state(), "fallen");
  hero->transform().SetPosition(vec2(10, 0.1f));
  // Each shove sets the speed to 14 anew, which is worth about 1.4 units in its 0.1 seconds. One
  // shove sends a letter through the air at the blade, and three keep one sliding from 19 to
  // beyond 21 against friction.
  auto gets_to = [&](vec2 from, int shoves) {
    Ref<LetterBehaviour> letter = MakeLetter("r", from);
    for (int i = 0; i < shoves; ++i) {
      letter->object().Get<Body>()->velocity.x = 14;
      Pass(0.1f);
    }
    Pass(0.5f);
    return letter->transform().position().x;
  };
  EXPECT_LT(gets_to({16, 5}, 1), 18);
  EXPECT_GT(gets_to({19, kAtRest}, 3), 21);
}

// Whatever has fallen down finds it below, and doesn't keep it there.
TEST_F(LeverTest, ItsPlatformComesHomeOnceForALetter) {
  Ref<Object> lift = Instantiate(Load<Template>("machines/lever_platform"), vec3(0, 40, 0));
  Ref<LeverPlarform> platform = lift->Get<LeverPlarform>();
  Ref<Object> zone = MakeObject("zone", lift);
  zone->transform().SetLocalPosition(vec2(-6, 1));
  zone->Add<BoxCollider>().SetTrigger(true);
  // Added by the name of its type, so the test needs no header for it.
  zone->Add(*Type::Named("LeverPlatformReset"));
  float bottom = platform->plank->position().y;
  // Drives for 100 steps of 0.02 seconds, then brakes and waits two seconds, so the height it
  // returns is that of a platform at rest.
  auto drive_up = [&] {
    for (int i = 0; i < 100; ++i) {
      platform->Drive(1);
      Pass(0.02f);
    }
    platform->BrakePlatform();
    Pass(2);
    return platform->plank->position().y - bottom;
  };
  EXPECT_GT(drive_up(), 1);
  Ref<Object> guest = MakeObject("guest");
  guest->transform().SetPosition(zone->transform().position());
  // Kinematic, so it stays in the zone instead of falling out of it. That matters for the last
  // check: the guest is still there, and the platform can be driven up all the same.
  guest->Add<Body>().kinematic = true;
  guest->Add<BoxCollider>();
  Pass(4);
  EXPECT_EQ(platform->plank->position().y, bottom);
  EXPECT_GT(drive_up(), 1);
}

TEST_F(LeverTest, DrivesItsPlatformWhileItIsHeld) {
  Ref<Object> lift = Instantiate(Load<Template>("machines/lever_platform"), vec3(9, 0, 0));
  // MakeLever() aims its lever at the name "lift".
  lift->SetName("lift");
  MakeLever("lever_platform");
  Ref<LeverPlarform> platform = lift->Get<LeverPlarform>();
  float bottom = platform->plank->position().y;
  auto height = [&] { return platform->plank->position().y - bottom; };

  Pull(1);
  Pass(1);
  float reached = height();
  EXPECT_GT(reached, 0.4f);
  Pass(1);
  // Compared exactly: after the first second it mustn't even creep.
  EXPECT_EQ(height(), reached) << "it stays where it was let go";
  // Stops 0.9 units short of the top. The limit of 1000 steps ends the loop if the platform is
  // stuck.
  for (int i = 0; i < 1000 && height() < platform->maxHeightMovement - 0.9f; ++i) {
    platform->Drive(1);
    Pass(0.02f);
  }
  // Braking this close to the top has to carry it the rest of the way.
  platform->brakePlatform = true;
  Pass(2);
  EXPECT_TRUE(platform->IsUp()) << "it isn't left a step below its top";
  Pull(4);
  EXPECT_NEAR(height(), platform->maxHeightMovement, 0.001f);
  EXPECT_EQ(lift->Get<Animator>()->state(), "above");
  // His death alone sends the platform home, with nobody at the lever.
  HeroController::heroDied = true;
  Pass(3);
  EXPECT_EQ(height(), 0);
}

TEST_F(LeverTest, OnePullCanDriveItsPlatformAllTheWayAndTheNextOneBack) {
  Ref<Object> lift = Instantiate(Load<Template>("machines/lever_platform"), vec3(9, 0, 0));
  lift->SetName("lift");
  MakeLever("lever_platform");
  Ref<LeverPlarform> platform = lift->Get<LeverPlarform>();
  // With this set, 0.3 seconds of pulling is enough for the whole way. The direction turns with
  // each pull, so the second brings it down to exactly where it began.
  platform->allTheWay = true;
  float bottom = platform->plank->position().y;
  Pull(0.3f);
  Pass(3);
  EXPECT_NEAR(platform->plank->position().y, bottom + platform->maxHeightMovement, 0.001f);
  Pull(0.3f);
  Pass(3);
  EXPECT_EQ(platform->plank->position().y, bottom);
}

TEST_F(LeverTest, WhoPullsItInVainTakesNoLetterBehindHim) {
  Ref<Lever> lever = MakeLever("keep opened");
  Pass(0.1f);
  // From here on the lever can't be pulled with effect, though he can still reach for it.
  lever->BeginOver();
  Ref<LetterBehaviour> letter = MakeLetter("r", {-1.5f, kAtRest});
  Hold("D", 0.2f);
  // Space stays down until LetGo, so the whole lean to the left belongs to the grip that was meant
  // for the lever. The letter lies on that side, and it takes a fresh press to grab it.
  Press("Space");
  Pass(0.3f);
  Hold("A", 0.6f);
  EXPECT_FALSE(hero->pullLetter);
  LetGo("Space");
  Hold("A", 0.3f);
  Press("Space");
  Pass(0.3f);
  EXPECT_EQ(hero->pullLetter, &letter->transform()) << "now he means it";
}

}  // namespace
