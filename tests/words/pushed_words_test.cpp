// Words as the hero meets them: real letters on the ground, pushed and stood upon.
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"
#include "game/world/world.h"
#include "tests/stage.h"

namespace {

constexpr float kApart = 2.45f;  // the letters just touch

// A small world built by hand: flat ground, the letters of the one word "sun" and a hero far to
// their left. The tests let time pass with Play and read the state of the word with Look.
struct PushedWordsTest : Stage {
  PushedWordsTest() {
    Resources::SetRoot("content");
    Project::Open();
    Physics::Open();
    Ref<Object> world = MakeObject("World");
    world->SetTag("world");
    for (int i = 0; i < 2; ++i) world->Add<AudioSource>();
    World& settings = world->Add<World>();
    // Letters count as ground in the first mask but not in the second.
    World::staticGroundLayer = Layers::Only(World::ground) | Layers::Only(World::letter);
    World::staticWCGround = Layers::Only(World::ground);
    settings.spawnParent = &MakeObject("segment")->transform();
    world->Add<WordCraft>();
    // The box is 2 high around y = -1, so its upper side, the ground, is at y = 0.
    MakeWall({0, -1}, {60, 2});

    Ref<Object> bell = MakeObject("bell");
    bell->Add<Assets>();
    WordCraft::ConfigureSegment({"sun"}, {bell}, {});
    float x = 0;
    for (const char* letter : {"s", "u", "n"}) {
      Instantiate(World::LetterPrefab(letter), {x, 1, 0});
      x += kApart;
    }
    World::hero = hero = MakeObject("hero");
    hero->transform().SetPosition(vec2(-9, 1));
  }
  static void MakeWall(vec2 middle, vec2 size) {
    Ref<Object> wall = MakeObject("wall");
    wall->SetLayer(World::ground);
    wall->transform().SetPosition(middle);
    wall->Add<BoxCollider>().SetSize(size);
  }
  // Rounded, because a quotient a hair below a whole number would otherwise lose a frame.
  void Play(float seconds) { Frames(static_cast<int>(std::lround(seconds / Time::kStep))); }

  // Where its letters stand, and whether they hold still.
  struct Word {
    std::vector<float> x, overlap;
    std::string still;
  };
  // Reads the first horizontal word. If the letters haven't joined into one, at(0) throws instead
  // of reading past the end.
  static Word Look() {
    Word word;
    WordCraft::Letters letters = WordCraft::horizontalWordsLetters.at(0);
    for (size_t i = 0; i < letters.size(); ++i) {
      word.x.push_back(letters[i]->masterTransform->position().x);
      // One sign for each letter: "===" is a word that is wholly kinematic, "~~~" one that physics
      // moves.
      word.still += letters[i]->letterBehaviour->thisRigisbody2D->kinematic ? '=' : '~';
      // The right edge of the letter before, less the left edge of this one: positive where they
      // overlap. Three letters give two values.
      if (i > 0)
        word.overlap.push_back(letters[i - 1]->TriggerBounds(0).max.x -
                               letters[i]->TriggerBounds(0).min.x);
    }
    return word;
  }
  Ref<Object> hero;
};

TEST_F(PushedWordsTest, LettersKeepTogetherAwayFromTheHeroUnlessAWallIsThere) {
  auto expect_together = [](const Word& word) {
    for (float overlap : word.overlap)
      EXPECT_NEAR(overlap, WordCraft::allowedWordsLetterDistance, 0.02f);
  };
  Play(3);
  Word word = Look();
  EXPECT_NEAR(word.x[0], 0, 0.1f) << "the others have come to the first";
  expect_together(word);

  float last = word.x[2];
  // The wall is 2 wide, so its left side is at last + 1.2, close behind the last letter, which
  // can't give way to the right.
  MakeWall({last + 2.2f, 1}, {2, 4});
  // Tears a gap of 0.3 behind the first letter. Without the wall the others would close it, as
  // they did above.
  WordCraft::horizontalWordsLetters[0][0]->masterTransform->Translate({-0.3f, 0});
  Play(1);
  word = Look();
  EXPECT_NEAR(word.x[2], last, 0.02f) << "now the first comes to the others";
  expect_together(word);
}

TEST_F(PushedWordsTest, AWordCarriesTheHeroAndCanBePushedAgain) {
  Play(3);
  EXPECT_EQ(Look().still, "~~~");
  hero->transform().SetPosition(vec2(Look().x[1], 2));
  // The word stays loose for 0.06 s under the hero and must be rigid after 0.16 s in all. Once he
  // is gone it has 0.04 s to come loose.
  Play(0.06f);
  EXPECT_EQ(Look().still, "~~~");
  Play(0.1f);
  EXPECT_EQ(Look().still, "===");
  hero->transform().SetPosition(vec2(-9, 1));
  Play(0.04f);
  EXPECT_EQ(Look().still, "~~~");

  Ref<Letter> u = WordCraft::horizontalWordsLetters[0][1];
  World::letterBeingTouched = u->masterTransform;
  for (const Ref<Letter>& letter : WordCraft::horizontalWordsLetters[0])
    letter->letterBehaviour->thisRigisbody2D->velocity = {5, -1};
  // Touching the middle letter is enough to stop all three sideways. Their fall of -1 must remain,
  // or a braked word would hang in the air.
  WordCraft::BrakePushedWord();
  for (const Ref<Letter>& letter : WordCraft::horizontalWordsLetters[0])
    EXPECT_EQ(letter->letterBehaviour->thisRigisbody2D->velocity, vec2(0, -1));
}

}  // namespace
