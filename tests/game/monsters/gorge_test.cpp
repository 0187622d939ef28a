/*
 * Drives a Gorge lying in a gap of the road by putting the hero, a letter or a second gorge within
 * its reach and letting time pass. The fixture cuts the gap before a test places the gorge in it.
 * Outcomes are read from the state of its animator, the hero's place and death, and the letters
 * that can still be found.
 */
#include "game/monsters/gorge.h"

#include "tests/game/hero/hero_stage.h"

namespace {

struct GorgeTest : HeroStage {
  GorgeTest() {
    // Two floors replace the stage's own. A floor is given by the middle of its top and its size,
    // so the first ends at -30 + 40.5 = 10.5 and the second begins at 59.6 - 40 = 19.6, with the
    // gorge at 15 between them.
    Destroy(FindNamed("ground"));
    MakeFloor("ground", {-30, 0}, {81, 2});
    MakeFloor("ground", {59.6f, 0}, {80, 2});
    Pass(0.3f);
  }
  void MakeGorge(const char* name = "monsters/gorge") {
    gorge = Instantiate(Load<Template>(name), {15, 0, 0})->Get<Gorge>();
    Pass(1);
  }
  std::string state() const { return gorge->object().Get<Animator>()->state(); }

  Ref<Gorge> gorge;
};

TEST_F(GorgeTest, EatsWhoeverFallsIn) {
  MakeGorge();
  hero->transform().SetPosition(vec2(15, 1));
  Pass(1);
  EXPECT_TRUE(Hero::heroDied);
  Pass(1.5f);
  EXPECT_TRUE(World::death);
}

TEST_F(GorgeTest, IsARoadWhileItChews) {
  MakeGorge();
  Ref<LetterBehaviour> letter = MakeLetter("o", {15, 3});
  Pass(0.02f);
  letter->ReSpawnPosition({0, 1, 0});
  hero->transform().SetPosition(vec2(8, 0.1f));
  Pass(1.2f);
  EXPECT_EQ(state(), "biting");
  // From x = 8 he has to get past the far edge of the gap at 19.6.
  Hold("D", 2.2f);
  Pass(0.2f);
  EXPECT_GT(place().x, 20);
  EXPECT_FALSE(Hero::heroDied);
  Pass(3);
  EXPECT_EQ(state(), "open");
  EXPECT_TRUE(Find("o")) << "its bait comes back";
}

TEST_F(GorgeTest, IsEndedByAD) {
  MakeGorge();
  MakeLetter("d", {15, 3});
  Pass(4);
  EXPECT_FALSE(gorge->gorgeActive);
  EXPECT_EQ(state(), "full");
  hero->transform().SetPosition(vec2(15, 1));
  Pass(1);
  EXPECT_FALSE(Hero::heroDied);
  EXPECT_NEAR(place().y, 0, 0.1f);
  Pass(4);
  EXPECT_FALSE(Find("d")) << "it stays in it";
}

TEST_F(GorgeTest, GivesItsDBackWhereAnotherOneIsHungry) {
  MakeGorge();
  Instantiate(Load<Template>("monsters/gorge"), {40, 0, 0});
  MakeLetter("d", {15, 3});
  Pass(8);
  EXPECT_EQ(state(), "full");
  EXPECT_TRUE(Find("d"));
}

// As a clip of one that lurks deep below the road.
TEST_F(GorgeTest, ComesUpToItsCatch) {
  MakeGorge();
  // Finds a field by name in the type descriptions of the components. The casts below must name
  // its real type, since void* keeps none.
  auto field = [this](const char* name) -> void* {
    for (Component* part : gorge->object().components())
      if (const Field* field = part->type().FindField(name)) return field->at(*part);
    return nullptr;
  };
  *static_cast<bool*>(field("lerpGorge")) = true;
  float& way = *static_cast<float*>(field("gorgePositionLerpIndex"));
  MakeLetter("o", {15, 3});
  Pass(0.5f);
  EXPECT_EQ(gorge->transform().position().y, 0);
  way = 1;
  Pass(0.1f);
  EXPECT_NEAR(gorge->transform().position().y, -26, 1);
  way = 0;
  Pass(0.1f);
  EXPECT_EQ(gorge->transform().position(), vec3(15, 0, 0));
}

TEST_F(GorgeTest, SleepsUntilSomebodyComesNear) {
  MakeGorge("monsters/sleeping_gorge");
  for (int night = 0; night < 2; ++night) {
    EXPECT_EQ(state(), "asleep");
    // He is 9 units away here and 21 further down; the second night shows that it wakes again
    // after being sent back to sleep.
    hero->transform().SetPosition(vec2(6, 0.1f));
    Pass(5);
    EXPECT_EQ(state(), "open");
    hero->transform().SetPosition(vec2(-6, 0.1f));
    gorge->TriggerIntroSleep();
    Pass(0.5f);
  }
}

// He would be across before it has woken up.
TEST_F(GorgeTest, EatsWhoeverRunsOverItInItsSleep) {
  MakeGorge("monsters/sleeping_g");
  EXPECT_EQ(state(), "asleep");
  Hold("D", 3);
  EXPECT_TRUE(Hero::heroDied) << "he has got to " << place().x;
}

}  // namespace
