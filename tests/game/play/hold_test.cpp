// What the holds promise: nobody ends what somebody else asked for, and nothing is forgotten.
#include "engine/input/input.h"
#include "engine/log.h"
#include "game/hero/hero_controller.h"
#include "tests/playground.h"

namespace {

struct HoldTest : Playground {
  HoldTest() {
    Engine::Begin({.scene = "hero", .saves = folder_, .headless = true});
    hero = FindTagged("Player")->Get<HeroController>();
  }
  ~HoldTest() override { Engine::End(); }
  void StandAt(vec2 place) {
    hero->transform().SetPosition(place);
    Frames(45, 1 / 30.0f);
  }
  void Pass(float seconds) { Frames(static_cast<int>(seconds * 30), 1 / 30.0f); }
  bool GoesOn(const char* key = "A") {
    float from = hero->transform().position().x;
    Input::Play(Log::Join("0 key ", key, " down\n0.6 key ", key, " up"));
    Pass(1);
    return std::abs(hero->transform().position().x - from) > 0.5f;
  }
  Ref<HeroController> hero;
};

TEST_F(HoldTest, AVaultThatIsCutBeforeItBeginsLeavesHimFree) {
  StandAt({114, 100});
  Input::Play("0 key D down");
  int frames = 0;
  while (!hero->blockMovent && frames++ < 120) Frames(1, 1 / 30.0f);
  ASSERT_LT(frames, 120);
  hero->GoToScared(0);
  Input::Play("0 key D up");
  Pass(4);
  EXPECT_FALSE(hero->blockMovent);
  EXPECT_FALSE(hero->thisRigidBody->kinematic);
  EXPECT_TRUE(hero->collidersActive);
  EXPECT_TRUE(GoesOn());
}

TEST_F(HoldTest, AVaultThatIsCutInMidAirEndsAllTheSame) {
  StandAt({114, 100});
  Input::Play("0 key D down");
  int frames = 0;
  while (!(hero->Is(Hero::Way::Vault) && hero->lerpIndex > 0.3f) && frames++ < 120)
    Frames(1, 1 / 30.0f);
  ASSERT_LT(frames, 120);
  hero->GoToScared(0);
  Input::Play("0 key D up");
  Pass(4);
  EXPECT_FALSE(hero->blockMovent);
  EXPECT_TRUE(hero->collidersActive);
  EXPECT_TRUE(GoesOn());
}

TEST_F(HoldTest, AClimbDownThatIsCutBeforeItBeginsLeavesHimFree) {
  StandAt({126.6f, 104.7f});
  Input::Play("0 key S down\n0.5 key S up");
  int frames = 0;
  while (!hero->blockMovent && frames++ < 120) Frames(1, 1 / 30.0f);
  ASSERT_LT(frames, 120);
  hero->GoToScared(0);
  Input::Play("0 key S up");
  Pass(4);
  EXPECT_FALSE(hero->blockMovent);
  EXPECT_FALSE(hero->HeroIsCliffHanging());
  EXPECT_TRUE(GoesOn("D"));
}

TEST_F(HoldTest, ASceneThatHoldsHisLegsKeepsThemWhateverStartlesHim) {
  StandAt({108, 100});
  struct {
    const char* name;
    void (*startles)(HeroController&);
  } all[] = {{"balance", [](HeroController& he) { he.BalanceOut(); }},
             {"thrown back", [](HeroController& he) { he.KnockBack(-3, 3); }},
             {"gasp", [](HeroController& he) { he.HeroInGaspBehaviour(vec3(0)); }},
             {"knocked out", [](HeroController& he) { he.KnockOutHero(1, -1, 0.5f); }}};
  for (auto& one : all) {
    hero->blockHorizontalMovement = true;
    one.startles(*hero);
    Pass(4);
    EXPECT_TRUE(hero->blockHorizontalMovement) << one.name;
    hero->blockHorizontalMovement = hero->blockJump = hero->blockMovent = false;
    Pass(0.5f);
    EXPECT_TRUE(GoesOn()) << one.name;
    StandAt({108, 100});
  }
}

TEST_F(HoldTest, ASceneThatHoldsHimKeepsHimWhenHeGetsUp) {
  StandAt({108, 100});
  hero->KnockOutHero(1, -1, 0.5f);
  Pass(0.3f);
  hero->BlockMovementToIdle();
  Pass(4);
  EXPECT_TRUE(hero->blockMovent);
}

// Two things strike him one after the other, and the first one's time is over.
TEST_F(HoldTest, TheSecondBlowLastsAsLongAsTheFirst) {
  StandAt({108, 100});
  auto lies = [&] {
    int frames = 0;
    while (hero->blockHorizontalMovement && frames < 200) Frames(1, 1 / 30.0f), ++frames;
    return frames;
  };
  hero->KnockBack(-1, 3);
  int once = lies();
  hero->KnockBack(-1, 3);
  Pass(0.8f);
  hero->KnockBack(1, 3);
  EXPECT_NEAR(lies(), once, 3);
}

// He runs into a scene; meanwhile he is startled. He still gets there.
TEST_F(HoldTest, WhoRunsForASceneRunsOnAfterABlow) {
  StandAt({108, 100});
  hero->KnockOutHero(5, -1, 0.5f);
  Pass(0.3f);
  EXPECT_LT(hero->transform().position().x, 107.2f) << "it throws him";
  Pass(4);
  EXPECT_FALSE(hero->blockMovent);
  EXPECT_TRUE(GoesOn());
}

// A scene lets him run; something else holds him for a moment.
TEST_F(HoldTest, WhoRunsForOneRunsOnWhileAnotherHoldsHim) {
  StandAt({108, 100});
  hero->blockMovent.By({}, {.runs = -4});
  Pass(0.3f);
  float from = hero->transform().position().x;
  hero->blockMovent.By(Seconds(0.5f));
  Pass(0.4f);
  EXPECT_LT(hero->transform().position().x, from - 1) << "the newest has no errand for him";
}

// Who asks in Create asks in vain.
struct Holder : Component {
  void Create() override { hold.By(*this); }
  static inline Hold hold;
  BOOST_DESCRIBE_CLASS(Holder, (Component), (), (), ())
};
COMPONENTS(Holder);
TEST_F(HoldTest, AComponentCanAskInCreate) {
  MakeObject("holder")->Add<Holder>();
  Pass(0.1f);
  EXPECT_TRUE(Holder::hold);
}

// Its object is switched off and on again within a frame, as things are that come back.
TEST_F(HoldTest, WhoIsSwitchedOffLetsGo) {
  Ref<Object> thing = MakeObject("thing");
  Component& holder = thing->Add<Holder>();
  Pass(0.1f);
  hero->blockMovent.By(holder);
  EXPECT_TRUE(hero->blockMovent);
  thing->SetActive(false);
  EXPECT_FALSE(hero->blockMovent);
  thing->SetActive(true);
  EXPECT_FALSE(hero->blockMovent);
  hero->blockMovent.By(holder);
  Destroy(thing);
  EXPECT_FALSE(hero->blockMovent);
}

// A figure that something cuts short within a tenth of a second, and one whose time stands still.
TEST_F(HoldTest, AClipHoldsHimUntilItEnds) {
  StandAt({108, 100});
  hero->BalanceOut();
  EXPECT_TRUE(hero->blockHorizontalMovement);
  Pass(0.4f);
  EXPECT_EQ(hero->animator->state(), "balance");
  EXPECT_TRUE(hero->blockHorizontalMovement);
  hero->GoToScared(0);
  Pass(0.1f);
  EXPECT_FALSE(hero->blockHorizontalMovement);
}

}  // namespace
