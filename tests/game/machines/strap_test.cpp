/*
 * Feeds letters to a trap and follows what its two animators show: its own, from asleep to strap,
 * and that of the hook which holds its s. Three snaps, or a direct call, let the s drop, and an s
 * laid in the right place turns the trap into a strap. The fixture fills SpecialPrefabs before it
 * makes the first trap, and Begin replaces the trap by a fresh one, as happens after a death.
 */
#include "game/machines/strap.h"

#include "game/foundation/special_prefabs.h"
#include "game/world/trigger.h"
#include "tests/game/words/letter_stage.h"

namespace {

struct StrapTest : LetterStage {
  StrapTest() {
    SpecialPrefabs& special = MakeObject("prefabs")->Add<SpecialPrefabs>();
    special.specialPrefabs = {Load<Template>("letters/falling_s")};
    special.Create();
    Begin();
  }
  void Begin() {
    if (trap) Destroy(trap->object());
    trap = Instantiate(Load<Template>("machines/trap"))->Get<Strap>();
    clips = trap->object().Get<Animator>();
  }
  // Far enough from its hinge to lie between its teeth.
  void Feed() {
    // A meal that came back would feed the trap again and spoil the count of snaps. The 1.8
    // seconds cover the warning as well as the snap.
    MakeLetter("i", {-2, 1})->doNotRespawn = true;
    Play(1.8f);
  }

  Ref<Strap> trap;
  Ref<Animator> clips;
};

TEST_F(StrapTest, RestsUntilSomethingIsWithinItsReach) {
  Play(3);
  EXPECT_EQ(clips->state(), "asleep");
  Ref<LetterBehaviour> letter = MakeLetter("i", {-9, 1});
  Play(1);
  EXPECT_EQ(clips->state(), "awake");
  letter->transform().SetPosition(vec2(-2, 1));
  letter->doNotRespawn = true;
  // Half a second in, the trap only trembles; at 1.4 seconds the letter is gone.
  Play(0.5f);
  EXPECT_EQ(clips->state(), "trembling") << "it gives a second's warning";
  EXPECT_FALSE(letter->letterDestroyed);
  Play(0.9f);
  EXPECT_TRUE(letter->letterDestroyed);
  Play(5);
  EXPECT_EQ(clips->state(), "asleep") << "with nothing near";
}

TEST_F(StrapTest, DropsItsSAtTheThirdSnap) {
  Ref<Animator> hook = trap->hook;
  for (const char* state : {"shaken", "shaken again", "open"}) {
    Feed();
    EXPECT_EQ(hook->state(), state);
    EXPECT_EQ(bool(Find("s")), trap->TrapAttackedThreeTimes());
    // Gives the trap time to calm down, so that the next meal makes a snap of its own.
    Play(3);
  }
  Ref<LetterBehaviour> s = Find("s");
  Feed();
  EXPECT_EQ(Find("s"), s) << "there is only one";
}

TEST_F(StrapTest, ItsSOnlySwingsWhenHeJumpsAtIt) {
  const Transform& hook = trap->hook->transform();
  Ref<Object> hero = MakeObject("hero");
  hero->SetTag("Player");
  hero->SetLayer(Project::Get().LayerNamed("hero"));
  // Kinematic, so it stays exactly where the test puts it and doesn't fall off the hook.
  hero->Add<Body>().kinematic = true;
  hero->Add<BoxCollider>();
  // Four touches, one more than the snaps that free the s, so a touch that counted as a snap would
  // show in the hook's state.
  for (int jump = 0; jump < 4; ++jump) {
    hero->transform().SetPosition(trap->hanging->position());
    Play(0.3f);
    EXPECT_GT(std::abs(hook.local_angle()), 5) << "jump " << jump;
    hero->transform().SetPosition(vec2(-30, 1));
    Play(2);
    EXPECT_NEAR(hook.local_angle(), 0, 0.1f);
  }
  EXPECT_EQ(trap->hook->state(), "hanging");
}

TEST_F(StrapTest, DropsItsSOnceForWhoAsksForIt) {
  for (int i = 0; i < 2; ++i) {
    trap->object().Send("ActivateLetterSAtOnce");
    Play(1);
    EXPECT_EQ(FindAll<Letter>().size(), 1u);
  }
}

TEST_F(StrapTest, RemembersItsSnapsWhenADeathBringsItBack) {
  // Each round starts with a new trap and ends with one more snap, so the states belong to 0, 1, 2
  // and 3 snaps. The count has to outlive the trap that was destroyed.
  for (const char* holds : {"hanging", "slipping", "by a serif", "open"}) {
    Begin();
    Play(0.5f);
    EXPECT_EQ(trap->hook->state(), holds);
    EXPECT_EQ(bool(Find("s")), trap->TrapAttackedThreeTimes());
    Feed();
  }
}

TEST_F(StrapTest, GivesNothingForHisDeath) {
  Play(0.5f);
  trap->HeroDied();
  Play(0.5f);
  EXPECT_EQ(trap->hook->state(1), "swinging") << "it feels that";
  EXPECT_EQ(trap->hook->state(), "hanging");
}

TEST_F(StrapTest, ItsSComesBackToIt) {
  trap->object().Send("ActivateLetterSAtOnce");
  Play(1);
  Ref<LetterBehaviour> s = Find("s");
  for (int life = 0; life < 2; ++life) {
    s->DestroyLetter(0.5f, "smash");
    Play(1);
    s = Find("s");
    ASSERT_TRUE(s);
    EXPECT_EQ(s->originalParent->object().parent(), &trap->object());
    EXPECT_EQ(trap->object().Get<Trigger>()->triggerObjects[0], &s->object());
  }
  // The s is still needed after its trap is gone, so it is handed to the arm first.
  s->Lift(&MakeObject("arm")->transform(), 1);
  Destroy(trap->object());
  Play(0.1f);
  s->DestroyLetter(0.5f, "smash");
  Play(1);
  EXPECT_FALSE(Find("s")) << "there is no trap any more";
}

struct Lies {
  float x;  // of the s, from the place where the trap measures
  bool strap;
};
// GoogleTest finds this by its name and prints the offset when a case fails, instead of raw bytes.
void PrintTo(const Lies& lies, std::ostream* out) { *out << lies.x; }
struct StrapWordTest : StrapTest, testing::WithParamInterface<Lies> {};

TEST_P(StrapWordTest, NeedsItsSRightBeforeTheT) {
  trap->activateLetterSAtoOnce = true;
  Play(1);
  Find("s")->transform().SetPosition(trap->distancePoint->position() + vec3(GetParam().x, 0.4f, 0));
  Play(4);
  // The cases accept -4.55 to -6.4 and refuse -6.6. An s at +6 is no farther off than some that
  // pass, but lies on the wrong side.
  EXPECT_EQ(clips->state() == "strap", GetParam().strap);
  EXPECT_EQ(!Find("s"), GetParam().strap) << "it has become a part of the strap";
}
INSTANTIATE_TEST_SUITE_P(Places, StrapWordTest,
                         testing::Values(Lies{-4.55f, true}, Lies{-5.35f, true}, Lies{-6.4f, true},
                                         Lies{-6.6f, false}, Lies{6, false}));

}  // namespace
