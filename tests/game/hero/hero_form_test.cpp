// The hero as he grows: an O finds an E, both find feet, and all three an arm.
#include <set>

#include "engine/animation/animator.h"
#include "engine/input/input.h"
#include "game/hero/hero_controller.h"
#include "game/hero/hero_easter_eggs.h"
#include "game/hero/just_head.h"
#include "game/input/my_input.h"
#include "tests/game/words/letter_stage.h"

namespace {

// Lays out the way of the prologue from left to right, with the head at -12, the body at -8, the
// feet at 2 and the arm at 12, so that holding D leads from one to the next.
struct HeroFormTest : LetterStage {
  HeroFormTest() {
    Input::Open("", true);
    MakeObject("player")->Add<MyInput>();
    World::completeHero = false;
    Make("head", {-12, 0.48f})->GetBelow<JustHead>()->PlayingIntro(false);
    Make("prologue/find_body", {-8, 0});
    Make("prologue/find_feet", {2, 0});
    Make("prologue/find_arm", {12, 0});
  }
  ~HeroFormTest() override {
    // World::hero outlives a test, so it is cleared for the next one.
    World::hero = nullptr;
    Input::Close();
  }

  static Ref<Object> Make(const char* what, vec2 place) {
    Ref<Object> made = Instantiate(Load<Template>(what), vec3(place, 0));
    // Left looks only among the children of the segment, so what is made here has to hang there.
    made->SetParent(FindNamed("segment"));
    return made;
  }

  // What still lies there to be found.
  static std::string Left() {
    std::string names;
    // Names are cut at the first bracket: find_arm(2) would count as find_arm, and a name without
    // one stays whole.
    for (const Object* one : FindNamed("segment")->children())
      if (one->name().starts_with("find_"))
        names += one->name().substr(0, one->name().find('(')) + " ";
    return names;
  }

  static Ref<HeroController> hero() { return HeroController::Instance(); }
  static vec2 place() { return hero()->transform().position(); }
  static float soles() { return hero()->feetCollider->bounds().min.y; }

  // As he would be after a death now.
  static Form NextForm() {
    Ref<Object> next = Instantiate(Load<Template>("hero"), {0, 20, 0});
    // The form is still read after this, so it counts on the object outliving the call to Destroy.
    Destroy(next);
    return next->Get<HeroController>()->form;
  }

  // Where he gets in this time, and how high.
  vec2 Reach(const char* key, float seconds) {
    // The farthest point on each axis is kept, so x and y may stem from different frames. Going
    // left counts as 0, and the 0.8 seconds after the key aren't measured.
    vec2 from(place().x, soles()), most = from;
    Input::Play(Log::Join("0 key ", key, " down"));
    for (float passed = 0; passed < seconds; passed += Time::kStep) {
      Frames(1);
      most = glm::max(most, vec2(place().x, soles()));
    }
    Input::Play(Log::Join("0 key ", key, " up"));
    Play(0.8f);
    return most - from;
  }
};

TEST_F(HeroFormTest, HeGrowsByWhatHeFinds) {
  Input::Play("0 key D down");
  Play(1.5f);
  ASSERT_TRUE(hero()) << "the O has found the E";
  Input::Play("0 key D up");
  Play(1.5f);
  EXPECT_EQ(NextForm(), Form::Body);
  EXPECT_NEAR(soles(), 0, 0.05f) << "which stands on the ground";
  EXPECT_LT(Reach("W", 0.5f).y, 0.1f) << "and can't jump";
  EXPECT_GT(Reach("D", 0.7f).x, 3) << "but slide";

  Reach("D", 1);
  Play(1);
  EXPECT_EQ(NextForm(), Form::Legs);
  EXPECT_NEAR(place().x, 2, 1.5f);
  EXPECT_NEAR(place().y, 0, 0.05f);
  EXPECT_GT(Reach("W", 0.5f).y, 3);
  Ref<LetterBehaviour> n = MakeLetter("n", {place().x + 2, kAtRest});
  Reach("D", 0.4f);
  Reach("Space", 0.5f);
  EXPECT_FALSE(hero()->pullLetter) << "without an arm he takes hold of nothing";
  // Else the letter would stand between him and the arm.
  Destroy(n->letterScript->masterTransform->object().parent());

  Reach("D", 2);
  Play(2.5f);
  EXPECT_EQ(NextForm(), Form::Whole);
  EXPECT_FALSE(hero()->blockMovent);
  EXPECT_EQ(Left(), "");
}

TEST_F(HeroFormTest, HeGetsAnArmHoweverSlowlyHeGoesUpToIt) {
  World::headBodyAndFeet = true;
  Ref<Object> arm = Make("prologue/find_arm", {30, 0});
  // The part is reached by the names of its type and field. Slowed down, it needs more than two
  // seconds, but less than five.
  for (Component* part : arm->components())
    if (part->type().name == "hero_Arm") FieldOf<float>(*part, "heroLerpSpeed") = 0.5f;
  Make("hero", {30, 0});
  Play(2);
  EXPECT_TRUE(arm) << "it waits for him";
  Play(3);
  EXPECT_FALSE(arm);
  EXPECT_EQ(NextForm(), Form::Whole);
}

TEST_F(HeroFormTest, AClipLetsHisHeadHopAndLand) {
  Ref<JustHead> head = FindAll<JustHead>().front();
  Play(0.2f);
  float ground = head->transform().position().y;
  head->object().Send("Bounce");
  Play(0.06f);
  EXPECT_GT(head->transform().position().y, ground + 0.1f);
  // No time passes before the checks, so this has to put the head down and stop it within the
  // call.
  head->object().Send("RepositionOnGroundTouch");
  EXPECT_NEAR(head->transform().position().y, ground, 0.05f);
  EXPECT_EQ(head->thisRigidBody->velocity.y, 0);
}

// Whoever dies on the way comes back to what he lacks, and finds nothing twice.
TEST_F(HeroFormTest, WhatHeHasIsNotThereAgain) {
  World::headBodyAndFeet = true;
  Make("prologue/find_feet", {20, 0});
  Make("prologue/find_arm", {22, 0});
  Play(0.1f);
  // The finds of the constructor count too: both pairs of feet are gone, while the body and both
  // arms remain.
  EXPECT_EQ(Left(), "find_body find_arm find_arm ");
}

TEST_F(HeroFormTest, EveryWordForAShapeShowsOnHimUntilHeDies) {
  World::completeHero = true;
  Ref<HeroEasterEggs> he = Make("hero", {20, 0})->Get<HeroEasterEggs>();
  Ref<Animator> his = he->object().GetBelow<Animator>();
  Frames(2);
  // Starts with the look he has before any change. Each shape then has to add a new one, so a word
  // that shows nothing, or the same as another, fails at insert.
  std::set<std::string> looks{his->state(1)};
  WordList shapes = WordCraft::GetWordsFromTxt("EasterEggs/EasterEggWords/heroTransforms");
  for (int shape = shapes.size(); shape-- > 0;) {
    he->TransformHero(shape);
    Frames(2);
    EXPECT_TRUE(looks.insert(his->state(1)).second) << shapes[shape];
  }
  Play(0.5f);
  EXPECT_EQ(his->weight(1), 1);
  HeroController::heroDied = true;
  Play(0.5f);
  EXPECT_EQ(his->weight(1), 0);
  HeroController::heroDied = false;
}

}  // namespace
