// Nobody ends what somebody else asked for, and nobody asks on who can't any more.
#include "game/play/hold.h"

#include "engine/input/input.h"
#include "game/hero/hero_controller.h"
#include "tests/playground.h"

namespace {

// Runs the real "hero" scene without a window. The hero can be looked up only after Begin has
// loaded it.
struct HoldTest : Playground {
  HoldTest() {
    Engine::Begin({.scene = "hero", .saves = folder_, .headless = true});
    hero = FindTagged("Player")->Get<HeroController>();
  }
  ~HoldTest() override { Engine::End(); }

  // Rounds to whole frames of 1/30 s: 0.04 s is 1.2 and so one frame, 0.1 s is three.
  void Pass(float seconds) { Frames(static_cast<int>(std::lround(seconds * 30)), 1 / 30.0f); }
  void StandAt(vec2 place) {
    hero->transform().SetPosition(place);
    Pass(1.5f);
  }
  float x() const { return hero->transform().position().x; }

  Ref<HeroController> hero;
};

struct Holder : Component {
  // Static, so that the test can still ask it after the component is destroyed.
  static inline Hold hold;
  void Create() override { hold.By(*this); }
  // Far longer than the test lasts, so it ends through Stop and not by itself.
  Routine Wait() { co_await Seconds(60); }
  BOOST_DESCRIBE_CLASS(Holder, (Component), (), (), ())
};
COMPONENTS(Holder);

TEST_F(HoldTest, WhoeverAsksIsForgottenWhenHeGoes) {
  Ref<Object> thing = MakeObject("thing");
  Ref<Holder> holder = thing->Add<Holder>();
  Pass(0.1f);
  EXPECT_TRUE(Holder::hold) << "he may ask in Create";
  thing->SetActive(false);
  // No frame passes between off and on. The hold has to notice that he was gone although he is
  // active again when it is asked.
  thing->SetActive(true);
  EXPECT_FALSE(Holder::hold) << "he has to ask again";
  Running waits = holder->Run(holder->Wait());
  Holder::hold.By(waits);
  EXPECT_TRUE(Holder::hold);
  waits.Stop();
  EXPECT_FALSE(Holder::hold);
  Holder::hold.By(*holder);
  EXPECT_TRUE(Holder::hold);
  Destroy(thing);
  EXPECT_FALSE(Holder::hold);

  Holder::hold.By(Seconds(0.5f));
  // 12 frames are 0.4 s, short of the half second; the 6 after them make 0.6 s.
  Pass(0.4f);
  EXPECT_TRUE(Holder::hold);
  Pass(0.2f);
  EXPECT_FALSE(Holder::hold);

  hero->animator->SetTrigger("balance");
  // Tied to the "balance" just triggered: it lasts while the animator is busy with that and ends
  // when GoToScared puts something else in its place.
  Holder::hold.By({*hero->animator, "balance"});
  Pass(0.3f);
  EXPECT_TRUE(Holder::hold);
  hero->GoToScared(0);
  Pass(0.1f);
  EXPECT_FALSE(Holder::hold) << "something else has startled him";
}

TEST_F(HoldTest, TheNewestWishCountsAndWhoHasNoneLeavesItToTheOthers) {
  Asked<int> number;
  number.By({}, 3);
  number.By(Seconds(1), 5);
  // The hero asks without a value. He is the newest, but the wish stays 5, and falls to 3 when the
  // second is over.
  number.By(*hero);
  EXPECT_EQ(number.wish(), 5);
  Pass(1.1f);
  EXPECT_EQ(number.wish(), 3);
  // Withdraws the wish that has no owner. The hero still asks, so it stays true, but no value is
  // left and wish() gives 0.
  number = false;
  EXPECT_TRUE(number);
  EXPECT_EQ(number.wish(), 0);
}

// The lambdas capture nothing and so fit a plain function pointer, which lets two tests share one
// table.
struct Blow {
  const char* name;
  void (*strikes)(HeroController& hero);
};
const Blow kBlows[] = {
    {"startled", [](HeroController& he) { he.GoToScared(0); }},
    {"unbalanced", [](HeroController& he) { he.BalanceOut(); }},
    {"stung", [](HeroController& he) { he.animator->SetTrigger("hero_fear_sting_front"); }},
    {"gasping", [](HeroController& he) { he.HeroInGaspBehaviour(); }},
    {"thrown back", [](HeroController& he) { he.KnockBack(-3, 3); }},
    {"knocked out", [](HeroController& he) { he.KnockOutHero(1, -1, 0.5f); }}};

// He is still until his clip lets him leave the ground, and then in mid-air.
TEST_F(HoldTest, HeGetsOnWhateverCutsAVaultOrAClimbShort) {
  struct Way {
    Hero::Way way;
    vec2 from;
    const char* key;
  };
  // Two ways, six blows and three delays make 36 rounds in one scene, so a round has to leave him
  // fit for the next.
  for (const Way& way :
       {Way{Hero::Way::Vault, {114, 100}, "D"}, Way{Hero::Way::ClimbDown, {126.6f, 104.7f}, "S"}})
    for (const Blow& blow : kBlows)
      for (float later : {0.04f, 0.1f, 0.3f}) {
        SCOPED_TRACE(Log::Join(blow.name, " ", later, " s after he pressed ", way.key));
        StandAt(way.from);
        Input::Play(Log::Join("0 key ", way.key, " down"));
        // Steps frame by frame, for 60 frames at most, because the way begins some time after the
        // key. The delay below counts from the frame in which it is seen.
        for (int frame = 0; !hero->Is(way.way) && frame < 60; ++frame) Pass(0.04f);
        ASSERT_TRUE(hero->Is(way.way));
        Pass(later);
        blow.strikes(*hero);
        // The key is still down when the blow falls, and is let go only after it.
        Input::Play(Log::Join("0 key ", way.key, " up"));
        Pass(4);
        // He may have ended up hanging, where the walk below would prove nothing, so he is made to
        // let go first.
        if (hero->Is(Hero::Way::Hang)) Input::Play("0 key S down\n0.4 key S up"), Pass(1);
        EXPECT_FALSE(hero->blockMovent || hero->thisRigidBody->kinematic);
        EXPECT_TRUE(hero->collidersActive);
        float from = x();
        // Flags alone could mislead, so he also has to walk more than half a unit.
        Input::Play("0 key A down\n0.6 key A up");
        Pass(1);
        EXPECT_LT(x(), from - 0.5f);
      }
}

TEST_F(HoldTest, ASceneKeepsWhomItHoldsWhateverStrikesHim) {
  for (const Blow& blow : kBlows) {
    SCOPED_TRACE(blow.name);
    StandAt({108, 100});
    blow.strikes(*hero);
    Pass(0.3f);
    hero->blockHorizontalMovement = hero->blockMovent = true;
    // The second blow falls while the scene holds him. Four seconds later its recovery mustn't
    // have lifted what the scene asked for.
    blow.strikes(*hero);
    Pass(4);
    EXPECT_TRUE(hero->blockHorizontalMovement && hero->blockMovent);
    // Takes back the scene's own wish. If a blow had left one behind, the next check would find
    // it.
    hero->blockHorizontalMovement = hero->blockMovent = false;
    EXPECT_FALSE(hero->blockHorizontalMovement || hero->blockMovent) << "nobody else holds him";
  }
}

}  // namespace
