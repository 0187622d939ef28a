/*
 * Checks that opening a scene makes the mini game chosen in the menu and lights the fitting label,
 * and that random consonants come without repeats.
 */
#include <algorithm>

#include "game/minigames/mini_game_base.h"
#include "game/play/menu.h"
#include "tests/playground.h"

namespace {

struct MiniGameChooserTest : Playground {
  // Both are static and would carry the choice into later tests.
  ~MiniGameChooserTest() override {
    Menu::mMiniGame = false;
    Menu::mMiniGameSceneIndex = 0;
  }
};

TEST_F(MiniGameChooserTest, TheSceneHasTheGameThatWasChosen) {
  for (const char* game : {"quiz", "hunt"})
    Give(Log::Join("templates/", game, ".json"), Log::Join(R"({"name": ")", game, R"("})"));
  Give("scenes/games.json", R"({"objects": [
      {"name": "stage", "position": [3, 0], "MiniGameChooser": {"mMiniGames": ["quiz", "hunt"]}},
      {"name": "machine", "MiniGame2SpawnsorLabels": {
        "mMiniGameLabels": ["sixty seconds"], "mNormalLabels": ["no hurry"]},
       "children": [{"name": "sixty seconds"}, {"name": "no hurry"}]}]})");
  // Index 7 lies beyond the two games: the last one is made, yet the sign is the normal one, as
  // only index 1 itself has a label of its own.
  for (auto [chosen, game, label] :
       {std::tuple(0, "quiz", "no hurry"), {1, "hunt", "sixty seconds"}, {7, "hunt", "no hurry"}}) {
    Menu::mMiniGame = true;
    Menu::mMiniGameSceneIndex = chosen;
    ASSERT_TRUE(Open("games"));
    Frames(1);
    Ref<Object> made = FindNamed(std::string(game) + "(Clone)");
    ASSERT_TRUE(made) << chosen;
    EXPECT_EQ(made->transform().position().x, 3);
    for (Object* sign : FindNamed("machine")->children())
      EXPECT_EQ(sign->active(), sign->name() == label) << chosen;
  }
}

TEST(RandomLettersTest, NoneComesTwice) {
  // Forty are wanted but there are only 21, so each comes once; unsorted they must not be in
  // alphabetical order.
  std::string all = MiniGameBase::getStringOfRandomConsonants(40, "");
  EXPECT_NE(all, "bcdfghjklmnpqrstvwxyz");
  std::ranges::sort(all);
  EXPECT_EQ(all, "bcdfghjklmnpqrstvwxyz");
  // Eighteen are excluded, which leaves just x, y and z.
  std::string some = MiniGameBase::getStringOfRandomConsonants(3, "bcdfghjklmnpqrstvw");
  std::ranges::sort(some);
  EXPECT_EQ(some, "xyz");
}

}  // namespace
