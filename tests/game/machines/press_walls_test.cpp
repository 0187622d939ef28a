/*
 * Runs a press whose two walls close on whatever stands between them, and checks whom it kills,
 * which letters it destroys and how a finished word holds it open. The fixture makes the press and
 * keeps its SolidWalls and Animator, and the tests follow its progress through the names of the
 * animator's states. Put() moves the hero at once, mostly to x = -20 first to have him out of the
 * way, and Say() lays a word between the walls. Since heroDied isn't reset within a test, a deadly
 * step has to be the last.
 */
#include "game/machines/press_walls.h"

#include "game/foundation/special_prefabs.h"
#include "game/machines/press_walls_check.h"
#include "tests/game/hero/hero_stage.h"

namespace {

// Hears what he is told.
struct Board : Component {
  // Both are described by name below, so the press can reach them on the hero's object without
  // knowing this type. The log then shows the order of the calls.
  void DeactivateScrambler() { Happens("shut"); }
  void ReActivateScrambler() { Happens("open"); }
  BOOST_DESCRIBE_CLASS(Board, (Component), (DeactivateScrambler, ReActivateScrambler), (), ())
};
COMPONENTS(Board);

struct PressWallsTest : HeroStage {
  PressWallsTest() {
    World::staticGroundLayer = World::staticGroundLayer | Layers::Only(28);
    World::hero = hero->object();
    World::myHeroController = hero;
    // SolidWalls sits below the root of the template. Tests that tie a word to the whole press, or
    // destroy it, therefore take press->object().parent().
    press =
        Instantiate(Load<Template>("machines/press_walls"), vec3(24, 0, 0))->GetBelow<SolidWalls>();
    clips = press->object().Get<Animator>();
  }
  void Put(vec2 place) { hero->transform().SetPosition(place); }
  // Lays the letters side by side with gaps of 0.1. Setup() comes first because halfscale is
  // needed at once. Each letter is then moved by half its width so that its left edge is at x:
  // with a halfscale of 0.7 the first has its middle at -3.2 and the next begins at -2.4.
  void Say(const char* word) {
    float x = -3.9f;
    for (; *word; ++word) {
      Ref<LetterBehaviour> letter = MakeLetter(std::string(1, *word).c_str(), {x, 0.8f});
      letter->Setup();
      letter->transform().Translate({letter->halfscale.x, 0});
      x += 2 * letter->halfscale.x + 0.1f;
    }
  }

  Ref<SolidWalls> press;
  Ref<Animator> clips;
};

TEST_F(PressWallsTest, LetsHimPassUntilItPresses) {
  Put({-14, 0.1f});
  Hold("D", 5);
  EXPECT_EQ(clips->state(), "waiting");
  EXPECT_NEAR(place().x, 8, 0.5f) << "he is before the second wall";
  // About a thousand seconds in coarse steps, to show that no timer sets it off.
  Frames(10050, 0.1f);
  EXPECT_EQ(clips->state(), "waiting") << "however long he thinks about its word";
  EXPECT_FALSE(HeroController::heroDied);
}

TEST_F(PressWallsTest, KillsWhoIsBetweenItsWallsAndOpensAgain) {
  Put({0, 0.1f});
  Pass(0.5f);
  // The walls need more than 2 and at most 3.5 seconds to reach him.
  press->Press();
  Pass(2);
  EXPECT_FALSE(HeroController::heroDied) << "they are on their way";
  Pass(1.5f);
  EXPECT_TRUE(HeroController::heroDied);
  Pass(6);
  EXPECT_EQ(clips->state(), "open");
}

TEST_F(PressWallsTest, DestroysLettersForGood) {
  // Out of reach, so that just the letter is between the walls.
  Put({-20, 0.1f});
  MakeLetter("i", {0.3f, 1});
  Pass(0.5f);
  press->Press();
  Pass(7);
  EXPECT_FALSE(Find("i"));
}

TEST_F(PressWallsTest, AHeavyOneKillsAtOneTouchUnlessItsWordCameFirst) {
  // The round in which he survives comes first, since nothing resets heroDied between the two.
  for (bool word_first : {true, false}) {
    press->ReactivateSolidWalls();
    press->pressType = SolidWalls::heavySolid;
    press->waitTimeforPress = 1;
    press->Solid(word_first);
    Put({-20, 0.1f});
    // A moment outside lets the next Put() count as stepping in again. With a wait of 1 he is
    // alive after 0.8 seconds and, without the word, dead after 1.3.
    Pass(0.1f);
    Put({7.9f, 0.1f});
    Pass(0.8f);
    EXPECT_FALSE(HeroController::heroDied) << "it doesn't press yet";
    Pass(0.5f);
    EXPECT_EQ(HeroController::heroDied, !word_first);
  }
}

TEST_F(PressWallsTest, IsHeldByItsWord) {
  Put({-20, 0.1f});
  // Ties the word to the press, so that the letters laid next can hold it.
  WordCraft::ConfigureSegment({"solid"}, {press->object().parent()}, {});
  Say("solid");
  Pass(6);
  EXPECT_EQ(clips->state(), "held");
  EXPECT_TRUE(Find("s") && Find("o") && Find("l") && Find("i") && Find("d"));
  for (float x : {-3.4f, 3.4f}) {  // he may walk to both its ends
    Put({x, 3});
    Pass(0.5f);
  }
  EXPECT_FALSE(HeroController::heroDied);
}

TEST_F(PressWallsTest, LeavesHimWhatHeHasJustTakenOutOfThatWord) {
  Put({-20, 0.1f});
  WordCraft::ConfigureSegment({"solid"}, {press->object().parent()}, {});
  Say("solid");
  Pass(1);
  Ref<LetterBehaviour> s = Find("s"), l = Find("l");
  // One letter hangs on an arm and the other lies in the word. A piece of pressing wall is then
  // put beside the s, so its check finds the press there. The word's letters are taken, but the
  // lifted one is left to him.
  l->Lift(&MakeObject("arm")->transform(), 1);
  MakeGround(SolidWalls::kPressing, vec2(s->transform().position()) - vec2(1, 0), {1, 1});
  s->pressWallsCheckScript->CheckPressWalls();
  EXPECT_TRUE(s->taken);
  EXPECT_FALSE(l->taken) << "it would hang in the air when he throws it";
}

// Its letters still shine by then, and are in no word any more.
TEST_F(PressWallsTest, ClosesOnAWordThatComesAlive) {
  auto& prefabs = MakeObject("prefabs")->Add<SpecialPrefabs>();
  prefabs.monsterPrefabs.push_back(Load<Template>("monsters/lie"));
  prefabs.Create();
  Put({-20, 0.1f});
  // The press is already on its way when the word appears, 1.9 seconds in. By 3.3 seconds the
  // letters must be crushed, as a word that turns into a monster doesn't hold the walls.
  press->Press();
  Pass(1.9f);
  Say("lie");
  Pass(1.4f);
  EXPECT_TRUE(Find("l")->letterDestroyed);
}

TEST_F(PressWallsTest, KillsWhoStandsBesideTheWordThatHoldsIt) {
  // Just left of where Say() puts the first letter, so he is between the walls but outside the
  // word.
  Put({-5, 0.1f});
  WordCraft::ConfigureSegment({"solid"}, {press->object().parent()}, {});
  Say("solid");
  Pass(6);
  EXPECT_TRUE(HeroController::heroDied) << "or he is walled up in it";
}

TEST_F(PressWallsTest, ObeysTheClipsOfAPartBelowIt) {
  Put({-20, 0.1f});
  Ref<Object> part = MakeObject("part", press->object());
  part->Add<SolidWallsAnimationEvents>();
  // The part passes what it is told on to the press above it, so the press ignores him when he
  // steps in.
  part->Send("DeactivateSolidWalls");
  Put({0, 0.1f});
  Pass(0.2f);
  EXPECT_EQ(clips->state(), "open") << "it is off";
  // He leaves and comes back, so that the press meets him afresh once it is on again.
  Put({-20, 0.1f});
  Pass(0.2f);
  part->Send("ReactivateTrigger");
  Put({0, 0.1f});
  Pass(0.2f);
  EXPECT_EQ(clips->state(), "waking");

  part->Send("CheckSolid");
  EXPECT_FALSE(clips->GetBool("brake")) << "its word doesn't stand";
  // CheckSolid sets the brake just when solid is set, so the same message has two results here.
  press->solid = true;
  part->Send("CheckSolid");
  EXPECT_TRUE(clips->GetBool("brake"));
}

TEST_F(PressWallsTest, ShutsHisBoardWhileItsWallsMove) {
  Put({-20, 0.1f});
  hero->object().Add<Board>();
  press->Press();
  Pass(1);
  EXPECT_EQ(Take(), "shut\n");
  Pass(5);
  EXPECT_EQ(Take(), "open\n");
  Pass(3);
  // Destroyed a second into its run, when the board is shut. The press still has to open the board
  // as it goes, or it would stay shut for good.
  press->Press();
  Pass(1);
  Destroy(press->object().parent());
  Pass(0.1f);
  EXPECT_EQ(Take(), "shut\nopen\n") << "with the press its hold on him goes";
}

}  // namespace
