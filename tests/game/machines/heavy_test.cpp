/*
 * Lays words on a floor and reads from its height, its animator and the letters what it does with
 * them. The fixture ties the word "heavy" to the floor; Say spells a word and shoves it along, and
 * Mount puts the hero on the floor, in the order that a test needs. "heavy" lets it sink once he
 * is on it, while the letters of "light" are sent back. Letters are looked up by name, so words
 * with no letter twice are used.
 */
#include "game/machines/heavy.h"

#include "game/machines/teleporter_configurator.h"
#include "tests/game/hero/hero_stage.h"

namespace {

// A floor over a shaft, its scale from 5.2 to 6.9, and he beside it on the road.
struct HeavyTest : HeroStage {
  HeavyTest() {
    World::hero = hero->object();
    World::myHeroController = hero;
    hero->transform().SetPosition(vec2(-12, 0.1f));
    // The old ground goes before another of that name is made. The new one is 20 wide around -17,
    // so the road ends at -7, the edge from which later tests measure.
    Destroy(FindNamed("ground"));
    MakeFloor("ground", {-17, 0}, {20, 2});
    floor = Instantiate(Load<Template>("machines/heavy_floor"), vec3(0))->Get<Heavy>();
    clips = floor->object().Get<Animator>();
    WordCraft::ConfigureSegment({"heavy"}, {floor->object()}, {});
  }
  // It is spelled before the scale, and then its last letter is pushed onto that, or less far.
  void Say(const std::string& word, float pushed = 3) {
    float x = 3.4f;
    std::vector<Ref<LetterBehaviour>> letters;
    // Goes from the last letter to the first. Each gets its right edge at x, which then moves left
    // by the letter's width and a gap of 0.1: with a halfscale of 0.5 the last one is centred on
    // 2.9 and the next one ends at 2.3.
    for (size_t i = word.size(); i-- > 0;) {
      Ref<LetterBehaviour> letter = MakeLetter(word.substr(i, 1).c_str(), {x, 0.8f});
      letter->Setup();
      letter->transform().Translate({-letter->halfscale.x, 0});
      x -= 2 * letter->halfscale.x + 0.1f;
      letters.push_back(letter);
    }
    Pass(0.8f);
    // They move together, so the gaps stay. A push of 3 takes the last right edge from 3.4 to 6.4,
    // onto the scale; 0 or -4 leaves it short of that.
    for (const Ref<LetterBehaviour>& letter : letters) letter->transform().Translate({pushed, 0});
  }
  void Mount() { hero->transform().SetPosition(vec2(-5.5f, 0.2f)); }
  float height() const { return floor->movingGround->position().y; }

  Ref<Heavy> floor;
  Ref<Animator> clips;
};

TEST_F(HeavyTest, SinksUnderAHeavyWordAsSoonAsHeIsOnIt) {
  Say("heavy");
  Pass(3);
  EXPECT_GT(height(), -0.5f) << "it waits for him";
  Mount();
  Pass(6);
  EXPECT_EQ(clips->state(), "down");
  EXPECT_NEAR(place().y, height(), 0.3f);
  EXPECT_FALSE(HeroController::heroDied);
  for (const char* letter : {"h", "e", "a", "v", "y"})
    EXPECT_NEAR(Find(letter)->transform().position().y, height() + kAtRest, 0.5f) << letter;
}

TEST_F(HeavyTest, FeelsAHeavyWordWhereverItTouchesTheFloor) {
  Say("heavy", 0);
  auto left = [] { return Find("h")->transform().position().x - Find("h")->halfscale.x; };
  // Shifts the whole word so that it begins at x. The h has to come last: left() is read again for
  // each letter and measures the h, so moving it earlier would make the remaining shifts zero.
  auto put = [&](float x) {
    for (const char* letter : {"y", "v", "a", "e", "h"})
      Find(letter)->transform().Translate({x - left(), 0});
  };
  float width = Find("y")->transform().position().x + Find("y")->halfscale.x - left();
  put(-7.5f - width);
  Pass(1);
  EXPECT_FALSE(clips->GetBool("heavy")) << "it lies on the road";
  // Now the y begins exactly at -7 and the rest is still on the road. Before, the word ended at
  // -7.5, half a unit short of the floor.
  put(-7 - width + 2 * Find("y")->halfscale.x);
  Pass(3);
  EXPECT_TRUE(clips->GetBool("heavy")) << "by its y alone";
  EXPECT_GE(left(), -7.1f) << "nothing is left hanging over the road";
}

TEST_F(HeavyTest, ComesBackForWhoLeavesItInTime) {
  Say("heavy");
  Mount();
  while (height() > -1.5f) Pass(0.1f);
  hero->transform().SetPosition(vec2(-12, 0.1f));
  Pass(1.5f);
  EXPECT_GT(height(), -0.5f);
  Mount();
  Pass(8);
  EXPECT_EQ(clips->state(), "down");
}

TEST_F(HeavyTest, SendsBackWhatIsLight) {
  Say("light");
  Mount();
  Pass(3);
  EXPECT_LT(Find("t")->transform().position().x, -15) << "it came back through the tube";
  EXPECT_NEAR(height(), 0, 0.1f);
  Ref<LetterBehaviour> h = Find("h");
  EXPECT_FALSE(h->taken || h->still || h->carrier)
      << "what never touched the scale can be pushed again";
}

TEST_F(HeavyTest, AnswersOnceWhateverIsLaidOntoItFarFromItsScale) {
  Say("x", -4);
  int bobs = 0;
  // Takes 80 samples or so over 8 s. One below -0.15 shows that it answered; five or more would
  // mean that it goes on bobbing.
  for (float t = 0; t < 8; t += 0.1f, Pass(0.1f)) bobs += height() < -0.15f;
  EXPECT_GT(bobs, 0);
  EXPECT_LT(bobs, 5) << "of a tenth of a second";
}

TEST_F(HeavyTest, LetsHimPushOnWhileALetterIsInTheTube) {
  Say("light");
  // Waits at most 5 s. The assertion then tells a letter on its way from a loop that ran out.
  for (int i = 0; i < 50 && !Find("t")->passable; ++i) Pass(0.1f);
  ASSERT_TRUE(Find("t")->passable) << "it is on its way";
  Pass(0.1f);
  for (const char* letter : {"l", "i", "g", "h"}) EXPECT_FALSE(Find(letter)->taken) << letter;
}

TEST_F(HeavyTest, SendsBackALetterAfterTheOther) {
  Say("light");
  for (int i = 0; i < 4; ++i) {  // each time as far as the next one needs
    Pass(2.5f);
    // Whatever lies left of -10 has been sent back already and must not be pushed again.
    for (const char* letter : {"l", "i", "g", "h"})
      if (Ref<LetterBehaviour> left = Find(letter); left->transform().position().x > -10) {
        EXPECT_FALSE(left->taken) << letter << " after " << i;
        left->transform().Translate({1.7f, 0});
      }
  }
  Pass(2.5f);
  for (const char* letter : {"l", "i", "g", "h", "t"})
    EXPECT_LT(Find(letter)->transform().position().x, -10) << letter;
}

TEST_F(HeavyTest, TakesHoldOnlyOfWhatStillLiesThere) {
  Say("heavy");
  // Long enough for the word to arrive, but the y goes before the floor has taken hold. No letter
  // may stay taken then, not even those that never moved.
  Pass(0.45f);
  Find("y")->transform().SetPosition(vec2(-10, 1));  // somebody takes it away
  Pass(1);
  EXPECT_FALSE(clips->GetBool("heavy"));
  for (const char* letter : {"h", "e", "a", "v", "y"}) EXPECT_FALSE(Find(letter)->taken) << letter;
  Mount();
  Pass(2);
  EXPECT_NEAR(height(), 0, 0.1f);
}

TEST_F(HeavyTest, SetsWordsInTheWeightThatTheySay) {
  auto width = [](const char* letter) {
    return Find(letter)->object().Child("letter_sprite")->transform().local_scale().x;
  };
  Say("heavy");
  Pass(1);
  EXPECT_GT(width("h"), 1.1f);
  Find("y")->transform().SetPosition(vec2(-10, 1));
  Pass(1);
  EXPECT_EQ(width("h"), 1);
  EXPECT_EQ(width("y"), 1);
}

// Four rows of what lies there for good: the tube is out of order.
struct HeavyRowsTest : HeavyTest {
  void Pile(const char* letter) {
    // Switched off before the first letter falls, or the tube could take it away. The rows start
    // at heights 0.9, 2.65, 4.4 and 6.15, with 1.5 s for each to settle.
    floor->myTeleporterConfig->EnableTeleporters(false);
    for (int row = 0; row < 4; ++row) {
      MakeLetter(letter, {5.5f, 0.9f + 1.75f * static_cast<float>(row)})->doNotRespawn = true;
      Pass(1.5f);
    }
  }
};

TEST_F(HeavyRowsTest, AreClearedByLightning) {
  Pile("x");
  Pass(0.3f);
  EXPECT_FALSE(Find("x")->letterDestroyed) << "it gathers";
  Pass(0.5f);
  EXPECT_TRUE(Find("x")->letterDestroyed);
  Pass(2);
  Say("heavy");
  Pass(1);
  EXPECT_TRUE(clips->GetBool("heavy")) << "it weighs again";
}

}  // namespace
