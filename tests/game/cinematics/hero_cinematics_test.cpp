/*
 * Plays HeroCinematicReactions against a bare hero, by calling TriggerEnter, TriggerExit and
 * Execute directly and reading what changes on the hero, the double and the camera shot. The hero
 * is also published through World's statics, which is why the fixture has a destructor. Which
 * reaction runs is chosen per test through the scene's reactions. Where the outcome takes time,
 * the tests step frames of a known length.
 */
#include "game/cinematics/hero_cinematics.h"

#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/cinematics/cinematic_inputs.h"
#include "game/hero/hero_controller.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "tests/playground.h"

namespace {

using Reaction = Entered<HeroReaction>;

class HeroCinematicsTest : public Playground {
 protected:
  HeroCinematicsTest() {
    hero = MakeObject("hero")->Add<HeroController>();
    hero->object().SetTag("Player");
    hero->thisRigidBody = hero->object().Add<Body>();
    hero->animator = hero->object().Add<Animator>();
    hero->collidersActive = false;
    hero->heroIsgrounded = true;
    World::myHeroController = hero;
    World::hero = hero->object();
    shape = hero->object().Add<BoxCollider>();
    letter = MakeObject("letter")->Add<BoxCollider>();
    letter->transform().SetPosition(vec3(-20, 0, 0));
    Ref<Object> place = MakeObject("scene");
    scene = place->Add<HeroCinematicReactions>();
    Frames(1);
  }
  // The static would otherwise outlast the fixture and still name this test's hero in the next
  // one.
  ~HeroCinematicsTest() override { World::myHeroController = nullptr; }

  // Whether he is held after he has come in.
  bool Holds() {
    // Cleared by hand, since a hold left over from an earlier entry would look like a new one.
    hero->blockMovent = false;
    scene->TriggerEnter(*shape);
    return hero->blockMovent;
  }

  Ref<HeroController> hero;
  Ref<Collider> shape, letter;
  Ref<HeroCinematicReactions> scene;
};

TEST_F(HeroCinematicsTest, HoldsWhoeverComesInOnce) {
  scene->reactions = Reaction("Stop");
  scene->brakeSpeeds = {20, 3};
  scene->TriggerEnter(*letter);
  EXPECT_FALSE(hero->blockMovent) << "a letter is no hero";
  EXPECT_TRUE(Holds());
  EXPECT_TRUE(hero->errand().rests);
  EXPECT_EQ(hero->errand().brakes.y, 3);
  scene->TriggerExit(*shape);
  EXPECT_FALSE(Holds());

  // Set before the exit, because it is the exit that arms the scene again. The same exit three
  // lines up, with the flag still off, left it spent.
  scene->alwaysTrigger = true;
  scene->TriggerExit(*shape);
  EXPECT_TRUE(Holds());
  EXPECT_FALSE(Holds()) << "he has not left it";
}

TEST_F(HeroCinematicsTest, GivesHisPartToADouble) {
  Ref<Object> figure = MakeObject("double", &scene->object());
  figure->transform().SetPosition(vec3(10, 0, 0));
  figure->SetActive(false);
  CinematicInputs& inputs = scene->object().Add<CinematicInputs>();
  scene->reactions = Reaction("SwitchToCinematic");
  scene->cinematicHero = figure->transform();
  scene->leapOfFaithCinematic = true;
  scene->isKinematic = true;
  // Progress grows by 2 * 0.1 = 0.2 a frame, so over the 10 units to the double two frames give 4.
  // Five more frames carry it past 1, and only then do the hero and his double change places.
  scene->lerpSpeed = 2;

  scene->TriggerEnter(*shape);
  // He is taken off the ground after the scene has begun, so the wait must be judged while it runs
  // and not just on entry.
  hero->heroIsgrounded = false;
  Frames(10, 0.1f);
  EXPECT_EQ(hero->transform().position().x, 0) << "it waits until he stands";
  scene->lerpInAir = true;
  Frames(2, 0.1f);
  EXPECT_NEAR(hero->transform().position().x, 4, 0.1f);
  EXPECT_FALSE(figure->active());
  Frames(5, 0.1f);
  EXPECT_TRUE(figure->active());
  EXPECT_FALSE(hero->object().active());
  EXPECT_TRUE(inputs.enableInputs) << "the player has one thing left to do";
}

TEST_F(HeroCinematicsTest, GivesTheCameraBackWhenItsSceneIsCutShort) {
  // The camera hangs below the scene's object and dies with it, so the shot has to be given up
  // when the scene is destroyed.
  scene->cinematicCamera = MakeObject("eye", &scene->object())->Add<Camera>();
  MakeObject("main")->Add<Camera>().main = true;
  scene->ChangeCameraFollowGizmo();
  Frames(1);
  EXPECT_EQ(Stage::shot.wish().size, scene->cinematicCamera->size);
  Destroy(scene->object());
  Frames(1);
  EXPECT_FALSE(Stage::shot);
}

TEST_F(HeroCinematicsTest, AsksTheLastFightToBeginOnlyOnce) {
  scene->reactions = Reaction("SwitchToBossIntroCinematic");
  scene->Execute();
  EXPECT_FALSE(hero->blockMovent);
  scene->Execute();
  EXPECT_TRUE(hero->blockMovent) << "from the second time on he is held";
}

}  // namespace
