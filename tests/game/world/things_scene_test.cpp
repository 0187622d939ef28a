/*
 * Lets the things scene run by itself for 27 simulated seconds and counts how often each allowed
 * word begins to work. The fixture opens and closes the engine around the test.
 */
#include "game/words/word_craft.h"
#include "game/world/assets.h"
#include "tests/playground.h"

namespace {

struct ThingsSceneTest : Playground {
  ThingsSceneTest() { Engine::Begin({.scene = "things", .saves = folder_, .headless = true}); }
  ~ThingsSceneTest() override { Engine::End(); }
};

TEST_F(ThingsSceneTest, EveryWordDrivesItsThingAgainAndAgain) {
  // Taken in by their things, plain ones by then, or always one of two.
  const std::set<std::string> kOnce{"in", "kite", "up", "cut", "yes-eyes"};
  std::map<std::string, int> begins;
  std::map<std::string, bool> works;
  for (int frame = 0; frame < 30 * 27; ++frame) {
    Frames(1, 1.0f / 30);
    for (int i = 0; i < WordCraft::allowedWords.size(); ++i) {
      const std::string& words = WordCraft::allowedWords[i];
      const WordCraft::Entry* entry = WordCraft::EntryOf(*WordCraft::staticWCAssets[i]);
      bool now = entry && entry->reach != WordCraft::Reach::None;
      // Only the step from no reach to some reach counts, so a word that works for 100 frames on
      // end has begun once.
      if (now && !works[words]) ++begins[words];
      works[words] = now;
    }
  }
  // A word gets its entry when it first begins, so the size is the number of words that worked at
  // all.
  EXPECT_EQ(begins.size(), 26u);
  for (const auto& [words, times] : begins)
    EXPECT_GE(times, kOnce.contains(words) ? 1 : 2) << words;
  EXPECT_EQ(faults, std::vector<std::string>());
}

}  // namespace
