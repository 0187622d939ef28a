// What others tell the hero, and for how long it holds him.
#include "game/foundation/developer_cfg.h"
#include "game/hero/hero_easter_eggs.h"
#include "game/ui/mobile_manager.h"
#include "game/words/letter_rope_connection.h"
#include "tests/game/hero/hero_stage.h"

namespace {

class HeroCommandsTest : public HeroStage {
 protected:
  // So far he gets in half a second.
  float WayOn() {
    float from = place().x;
    Hold("D", 0.5f);
    return place().x - from;
  }
};

TEST_F(HeroCommandsTest, ATimedBlockHoldsHimAndLetsHimGo) {
  struct Block {
    const char* name;
    void (*begin)(Hero& hero);
    bool runs, jumps;  // meanwhile
  };
  // Constexpr, so that the lambdas can read it without a capture; with one they wouldn't convert
  // to the function pointer begin.
  constexpr float kLasts = 1;
  for (const Block& block : std::initializer_list<Block>{
           {"all", [](Hero& hero) { hero.BlockMovementForSeconds(kLasts, true, true); }, false,
            false},
           {"his legs",
            [](Hero& hero) { hero.BlockHorizontalMovementForSeconds(kLasts, false, true); }, false,
            true}}) {
    SCOPED_TRACE(block.name);
    auto gets_on = [this] {
      float from = place().x;
      Hold("D", 0.3f);
      return place().x - from > 0.5f;
    };
    auto leaps = [this] {
      Hold("W", 0.1f);
      bool rises = place().y > 0.3f;
      Pass(1);
      return rises;
    };
    // The first two probes begin within the second that the block lasts. The Pass(1) at the end of
    // leaps outlasts it, so the same probes then have to find him free.
    block.begin(*hero);
    EXPECT_EQ(gets_on(), block.runs);
    EXPECT_EQ(leaps(), block.jumps);
    EXPECT_TRUE(gets_on());
    EXPECT_TRUE(leaps());
  }
}

TEST_F(HeroCommandsTest, WhoIsStruckBeforeHeHasFoundTogetherGoesOnAllTheSame) {
  // Replaces the stage's hero by a fresh one, which is still assembling after 0.3 seconds; the
  // ASSERT makes sure that the blow falls in that time.
  hero = Instantiate(Load<Template>("hero"), vec3(20, 0, 0))->Get<HeroController>();
  Pass(0.3f);
  ASSERT_TRUE(hero->heroAssembling);
  hero->KnockBack(-5, 3);
  Pass(2);
  EXPECT_GT(WayOn(), 2);
}

TEST_F(HeroCommandsTest, ABlowThatCutsAGestureShortLeavesHimFree) {
  hero->object().Get<HeroEasterEggs>()->PlayReaction(HeroEasterEggs::ASPIRE);
  Pass(0.5f);
  EXPECT_TRUE(hero->blockJump) << "it takes nearly four seconds";
  // Only 2.5 seconds of the gesture's nearly four are over when he tries to run, so it is the blow
  // that has freed him.
  hero->KnockBack(-5, 3);
  Pass(2);
  EXPECT_GT(WayOn(), 2);
}

TEST_F(HeroCommandsTest, WhoIsHeldWhileHePushesStandsStill) {
  MakeLetter("p", {place().x + 1.6f, kAtRest});
  Press("Space");
  Press("D");
  Pass(0.6f);
  ASSERT_TRUE(hero->pushLetter());
  // Space and D stay down, so standing still is the work of the block.
  hero->BlockMovementToIdle();
  Pass(0.4f);
  EXPECT_EQ(hero->animator->state(), "stand");
}

TEST_F(HeroCommandsTest, HeTurnsToWhatStartlesHim) {
  // The first argument is a delay: at 0.2 seconds he still faces right, at 0.4 he has turned.
  hero->Run(hero->GoToScared(0.3f, -1));
  Pass(0.2f);
  EXPECT_TRUE(hero->facingRight);
  Pass(0.2f);
  EXPECT_FALSE(hero->facingRight);
  EXPECT_EQ(hero->animator->state(), "startled");
}

TEST_F(HeroCommandsTest, HeFallsWhileHisCollidersAreOff) {
  hero->Run(hero->DeactivateCollidersFor(0.2f));
  // The checks at 0.15 and 0.25 seconds lie on either side of the 0.2.
  Pass(0.15f);
  EXPECT_LT(place().y, -0.05f);
  EXPECT_FALSE(hero->collidersActive);
  Pass(0.1f);
  EXPECT_TRUE(hero->collidersActive);
}

TEST_F(HeroCommandsTest, WhoIsBlownAwayGoesWhereTheWindGoes) {
  hero->blowingHeroAway = hero->flippingDisabled = true;
  Press("D");
  // Fifty calls, 0.02 seconds apart, make one second of wind. D is held throughout: it can't keep
  // him from drifting left, and it carries him right again once the flags are cleared.
  for (int i = 0; i < 50; ++i) {
    hero->BlowHeroAway(-8, 4);
    Pass(0.02f);
  }
  EXPECT_LT(place().x, -3);
  EXPECT_TRUE(hero->facingRight);
  hero->blowingHeroAway = hero->flippingDisabled = false;
  float from = place().x;
  Pass(1);
  EXPECT_GT(place().x, from + 3) << "his legs are his own again";
}

// The hooks that levels and clips have into him, by their names.
TEST_F(HeroCommandsTest, LevelsSendHimWhatTheyWant) {
  auto tell = [this](const char* call) { return hero->object().Send(call); };
  for (const char* harmless : {"StartClimbDown", "LerpToCliffTop", "ResetLettingGoOffCliff",
                               "ExitLadderToTheBottom", "LoosenRopeLetter"}) {
    // Send has to return true for each name, and the call has to change nothing for a hero who is
    // on foot.
    EXPECT_TRUE(tell(harmless)) << harmless;
    Pass(0.1f);
    EXPECT_TRUE(hero->Is(Hero::Way::OnFoot) && !hero->blockMovent) << harmless << ": there is none";
  }
  tell("DeactivateAllInputs");
  EXPECT_TRUE(hero->blockMovent && hero->blockJump);
  tell("AllowMovement");
  hero->blockJump = false;

  tell("BulletKill");
  EXPECT_TRUE(Hero::heroDied && hero->deathStarted);
  EXPECT_EQ(hero->killed_by, "a bullet");
}

// What his own clips can ask of him, whether or not one does.
TEST_F(HeroCommandsTest, ClipsTellHimWhatTheyShow) {
  // Some calls below go to the object of his sprites, others to the hero's own.
  Object& clips = hero->heroSprites->object();
  Press("D");
  Pass(0.5f);
  float head = hero->headSprite->angle();
  clips.Send("RotateHead");
  EXPECT_LT(hero->headSprite->angle(), head) << "it rolls along";
  float highest = 0;
  for (int i = 0; i < 20; ++i) {
    clips.Send("AplyVerticalForce");
    Pass(0.02f);
    // The hop is small and soon over, so the highest point counts, not the last.
    highest = std::max(highest, place().y);
  }
  EXPECT_GT(highest, 0.01f) << "he hops";

  Pass(0.5f);
  // D is still down: blocked, his feet get friction, and freed they go back to exactly 0.
  clips.Send("BlockHorizontalMovement");
  Pass(0.2f);
  EXPECT_GT(hero->feetCollider->friction, 0) << "he would slide down a slope";
  clips.Send("ResetHorizontalMovement");
  Pass(0.3f);
  EXPECT_EQ(hero->feetCollider->friction, 0);
  LetGo("D");
  Pass(0.3f);

  hero->object().Send("GoToScared", -1);
  Pass(0.1f);
  EXPECT_FALSE(hero->facingRight);

  hero->object().Send("BlockMovement", true, true, true);
  EXPECT_TRUE(hero->blockMovent && hero->blockJump);
  hero->object().Send("BlockMovement", false, false, false);
  clips.Send("BlockHorizontalMovement");
  // D was let go and his legs are blocked, so the way he makes comes from this call.
  hero->object().Send("MovementWithoutInput", true, 4.0f, 2.0f);
  float from = place().x;
  Pass(1);
  EXPECT_GT(place().x, from + 1) << "something moves him";
}

class LessonHud : public MobileManager {
 public:
  bool retried = false;
  // Records the call and doesn't pass it on to the base class.
  void RetryPressed() override { retried = true; }
  BOOST_DESCRIBE_CLASS(LessonHud, (MobileManager), (), (), ())
};
COMPONENTS(LessonHud);

TEST_F(HeroCommandsTest, TheThornsOfTheLessonBeginItAnew) {
  LessonHud& hud = MakeObject("hud")->Add<LessonHud>();
  MakeGround("spikes_death_WS_Tutorial", place(), {1, 1})->Get<Collider>()->SetTrigger(true);
  // The lesson starts anew about two seconds after he touches them: not yet at 1.9, but by 2.1.
  Pass(1.9f);
  EXPECT_TRUE(Hero::heroDied && !hud.retried);
  Pass(0.2f);
  EXPECT_TRUE(hud.retried);
}

TEST_F(HeroCommandsTest, TestersEndHisLifeWithAKey) {
  // The order matters: nothing here clears heroDied after the tester's key, so the other case has
  // to go first.
  for (bool tester : {false, true}) {
    DeveloperCfg::mPlayerbuild = tester;
    Input::Play("0 key P tap");
    Pass(0.1f);
    EXPECT_EQ(Hero::heroDied, tester);
  }
  DeveloperCfg::mPlayerbuild = false;
}

// A letter is tied to a rope, until he leans on it.
TEST_F(HeroCommandsTest, ALetterThatHangsOnARopeComesLooseInHisHands) {
  Ref<LetterBehaviour> r = MakeLetter("r", {place().x + 1.6f, kAtRest});
  Pass(0.3f);
  // The letter now counts as hanging on a rope, and its grip is switched off below, so the final
  // checks show a change in both.
  r->letterScript->specialDescription = LetterPart::kinematik_rope_letter;
  BoxCollider& grip = MakeObject("joint")->Add<BoxCollider>();
  auto& rope = r->letterScript->object().Add<LetterRopeConnection>();
  rope.ropeTriggers = {&grip};
  rope.ActivateRopeTriggers(false);  // nobody takes hold of it meanwhile
  Press("Space");
  Pass(0.6f);
  EXPECT_EQ(r->object().layer(), World::rope_letter);
  EXPECT_EQ(r->letterScript->specialDescription, LetterPart::none);
  EXPECT_TRUE(grip.enabled());
}

}  // namespace
