/*
 * Drives the handing out of lights to words and compares where the lights stand after every step.
 * A test lays, moves or breaks rows of letters, Check lets the words be read and one frame pass,
 * and Lights puts the holder's children into a short text to compare. The steps build on one
 * another: a light that went out stays in its place for a while, so what a word gets depends on
 * what happened just before.
 */
#include "tests/game/words/word_stage.h"

namespace {

struct LightWordsTest : WordStage {
  using Letters = WordCraft::Letters;

  // The lights that are not waiting for a word: "0:5" shines at x = 5, "(0:5)" went out there.
  static std::string Lights(const char* holder = "Golden_Sonars") {
    std::string lights;
    // A parked light is told by its position alone, and whether one shines by the collider of its
    // first child.
    for (Object* light : FindNamed(holder)->children()) {
      vec3 place = light->transform().position();
      if (place == World::inactiveSonarPositions) continue;
      std::string text = Log::Join(light->place(), ":", std::lround(place.x));
      bool shines = light->Child(0)->Get<Collider>()->enabled();
      lights += (lights.empty() ? "" : " ") + (shines ? text : "(" + text + ")");
    }
    return lights;
  }
  std::string Check() {
    words->CheckWordCrafts();
    Frames(1);
    return Lights();
  }
  // One letter far off is enough: the row no longer spells the word, while its other letters stay
  // where they are.
  void Break(const Letters& letters) { Move(*letters.back(), {-50, 50}); }
  void Die() {
    words->ResetGoldenSonars();
    words->ResetWhiteBubbleSonars();
    words->ResetBubbleIndexes();
  }
};

TEST_F(LightWordsTest, GoldenWordsBorrowALightForAsLongAsTheyStand) {
  Letters love = Spell("love", {0, 0}), copy;
  struct {
    const char* what;
    std::function<void()> happens;
    const char* lights;
  } story[] = {
      {"a word is spelled", [] {}, "0:0"},
      {"it is pushed",
       [&] {
         Move(love, {12, 0});
       },
       "0:12"},
      {"a copy",
       [&] {
         copy = Spell("love", {40, 0});
       },
       "0:12 1:40"},
      {"the first breaks", [&] { Break(love); }, "(0:12) 1:40"},
      {"it is spelled again, somewhere else",
       [&] {
         Move(love, {70, 0});
       },
       "(0:12) 1:40 2:70"},
      {"two seconds later", [&] { Frames(100); }, "1:40 2:70"},
      {"the hero dies", [&] { Die(); }, "0:70 2:40"},
      {"a letter is destroyed", [&] { copy[0]->letterBehaviour->DestroyLetter(2, "smash"); },
       "0:70"},
  };
  // The scenes share one world, so their order matters. Light 0 is still going out at 12 when
  // "love" is spelled again at 70, so that word gets light 2; once the two seconds are over, light
  // 0 is parked and free again.
  for (const auto& scene : story) {
    SCOPED_TRACE(scene.what);
    scene.happens();
    EXPECT_EQ(Check(), scene.lights);
  }
  // The last letter was not the one destroyed, yet it must let go of its light too, or it would
  // hold on to a number that now belongs to nobody.
  EXPECT_EQ(copy[3]->goldenIndex, -1);
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(LightWordsTest, AnEleventhWordSharesTheLastLight) {
  std::vector<Letters> all;
  for (int i = 0; i < 10; ++i) all.push_back(Spell("hope", {i * 20.0f, 0}));
  Check();
  all.push_back(Spell("love", {200, 0}));
  // Ten words at 0, 20 and so on up to 180 take lights 0 to 9. The eleventh gets no light of its
  // own: number 9 leaves 180 for 200.
  EXPECT_TRUE(Check().ends_with(" 8:160 9:200"));
  Break(all[10]);
  Check();
  EXPECT_TRUE(Check().ends_with(" 8:160 9:180")) << "the other one has it again";
  // Longer than the 100 frames after which a light that went out is parked, so a late end of the
  // broken word would show here.
  Frames(110);
  EXPECT_TRUE(Check().ends_with(" 8:160 9:180")) << "and keeps it";
}

TEST_F(LightWordsTest, AWordThatGrowsIntoAnotherGivesItsLightBack) {
  Letters friends = Spell("friend", {0, 0}), ship = Spell("ship", {50, 0});
  Check();
  // Words are placed by their middle. Half of six letters and half of four make five widths, so
  // the rows join to "friendship", whose middle is two widths from 0, at 4.
  Move(ship, {kWidth * 5, 0});
  EXPECT_EQ(Check(), "(0:0) 1:4");
  Frames(100);
  EXPECT_EQ(Check(), "1:4");
}

TEST_F(LightWordsTest, LightReachesWhatHasItsMiddleInIt) {
  Spell("love", {0, 0});
  Spell("hide", {50, 0});
  Check();
  EXPECT_EQ(Lights("WhiteBubble_Sonars"), "0:50");
  BoxCollider& monster = MakeObject("monster")->Add<BoxCollider>();
  monster.SetSize({4, 4});
  struct {
    float x;
    bool golden, white;
  } places[] = {{2.9f, true, false}, {3.1f, false, false}, {47.1f, false, true}};
  // The box is 4 wide. At 3.1 it still covers 1.1 to 5.1, well inside the light around 0, but its
  // middle is out and so it does not count. At 47.1 it is 2.9 from the white word at 50.
  for (const auto& place : places) {
    SCOPED_TRACE(place.x);
    monster.transform().SetPosition({place.x, 0});
    EXPECT_EQ(WordCraft::GoldenLightIntersectsWithCollider(monster), place.golden);
    EXPECT_EQ(WordCraft::WhiteBubblesIntersectWithCollider(monster), place.white);
  }
  CircleCollider& lamp = MakeObject("lamp")->Add<CircleCollider>();
  lamp.transform().SetPosition({20, 0});
  WordCraft::otherGoldenCollider = lamp;
  EXPECT_TRUE(WordCraft::OtherGoldenLightIntersects({20, 0}));
  EXPECT_FALSE(WordCraft::GoldenLightIntersectsWithPoint({20, 0})) << "monsters don't mind it";
  WordCraft::healingFeather = lamp;
  EXPECT_TRUE(WordCraft::GoldenLightIntersectsWithPoint({20, 0}));
}

}  // namespace
