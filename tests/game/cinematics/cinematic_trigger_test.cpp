/*
 * Drives a CinematicTrigger by hand: the tests pass colliders straight to TriggerEnter and
 * TriggerExit, then read the static Stage::shot and the hero's errand to see what came of it. The
 * fixture sets up one hero, a letter that must be ignored, and a trigger that asks for camera,
 * hold and run at once. Tests that enter more than once depend on the order of entries and exits,
 * since the trigger remembers them.
 */
#include "game/cinematics/cinematic_trigger.h"

#include "engine/physics/collider.h"
#include "game/cinematics/hero_cinematics.h"
#include "game/hero/hero_controller.h"
#include "game/play/menu.h"
#include "game/play/stage.h"
#include "tests/playground.h"

namespace {

class CinematicTriggerTest : public Playground {
 protected:
  CinematicTriggerTest() {
    hero = MakeObject("hero")->Add<HeroController>();
    hero->collidersActive = false;
    shape = hero->object().Add<BoxCollider>();
    letter = MakeObject("letter")->Add<BoxCollider>();
    trigger = MakeObject("trigger")->Add<CinematicTrigger>();
    trigger->cinematicCamera = trigger->blockHeroMovement = trigger->forceRunning = true;
    trigger->cameraOrthographicSize = 12;
    trigger->runningDirection = -1;
    Resources::SetRoot("content");  // which says how fast he is
    Frames(1);
  }
  // The static shot is cleared first, so the result speaks for this entry alone. Nobody leaves
  // here, so a second call in a row is an entry by someone still inside.
  bool Fires() {
    Stage::shot = false;
    trigger->TriggerEnter(*shape);
    return Stage::shot;
  }
  Ref<HeroController> hero;
  Ref<Collider> shape, letter;
  Ref<CinematicTrigger> trigger;
};

TEST_F(CinematicTriggerTest, TheHeroRunsIntoAScene) {
  trigger->TriggerEnter(*letter);
  trigger->TriggerExit(*letter);
  EXPECT_FALSE(Stage::shot) << "a letter that was thrown is no hero";
  EXPECT_TRUE(Fires());
  EXPECT_EQ(Stage::shot.wish().size, 12);
  EXPECT_TRUE(hero->blockMovent);
  // The sign comes from runningDirection, -1: at a running speed of 10 the errand would be -11.
  EXPECT_NEAR(hero->errand().runs, -1.1f * hero->runningSpeed(), 1e-4f);
  trigger->ReleaseHeroBlock();
  EXPECT_FALSE(hero->blockMovent);
}

// The exit in the first round re-arms the trigger, because alwaysTrigger is still true then. The
// exit in the second round doesn't, so the entry after the loop is refused.
TEST_F(CinematicTriggerTest, ItIsArmedAgainWhenTheSceneSaysSo) {
  for (bool always : {true, false}) {
    trigger->alwaysTrigger = always;
    EXPECT_TRUE(Fires());
    EXPECT_FALSE(Fires()) << "he is still inside";
    trigger->TriggerExit(*shape);
  }
  EXPECT_FALSE(Fires());
}

TEST_F(CinematicTriggerTest, WhoKnowsTheScramblerIsNotTaughtAgain) {
  trigger->scrambleTutorialTrigger = true;
  Menu::wordScramblerTutButtonTextShownDone = true;
  EXPECT_FALSE(Fires());
  // The entry refused above has not used the trigger up: it fires now without an exit in between.
  Menu::wordScramblerTutButtonTextShownDone = false;
  EXPECT_TRUE(Fires());
}

TEST_F(CinematicTriggerTest, TheLastFightsIntroductionSinksIntoHisWay) {
  Ref<HeroCinematicReactions> places[2];
  for (Ref<HeroCinematicReactions>& place : places) {
    place = MakeObject("place")->Add<HeroCinematicReactions>();
    place->transform().SetPosition(vec2(7, 1));
  }
  // Both places share one spot, and only the one with this reaction may sink, by 34 from 1 to -33.
  // No frame runs before the check, so the move has to happen within TriggerEnter.
  places[0]->reactions = Entered<HeroReaction>("SwitchToBossIntroCinematic");
  MakeObject("threshold")->Add<CinematicTrigger_BossFight>().TriggerEnter(*shape);
  EXPECT_EQ(vec2(places[0]->transform().position()), vec2(7, -33));
  EXPECT_EQ(vec2(places[1]->transform().position()), vec2(7, 1));
}

}  // namespace
