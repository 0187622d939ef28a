/*
 * Plays the word hunt, in which words are typed on a machine's display and scored until time is
 * up. The constructor waits until the round has started and then replaces the dealt letters by
 * fixed ones, so that Set can spell known words. The waits between calls to Set matter as much as
 * the words, since they decide whether a word arrives while the last one is still being dealt
 * with.
 */
#include <set>

#include "game/machines/display.h"
#include "game/machines/use_machine.h"
#include "game/minigames/mini_game_02.h"
#include "game/play/menu.h"
#include "tests/game/hero/hero_stage.h"

namespace {

struct WordHuntTest : HeroStage {
  WordHuntTest() {
    World::hero = hero->object();
    World::myHeroController = hero;
    hero->transform().SetPosition(vec2(-20, 0.1f));
    game = Instantiate(Load<Template>("minigames/word_hunt"), vec3(0))->Get<MiniGame02>();
    machine = game->mUsemachine;
    Pass(3.5f);
    EXPECT_TRUE(game->mGameStarted);
    Offer();
  }
  ~WordHuntTest() override {
    Menu::mMiniGame = false;
    Menu::mMiniGameSceneIndex = 0;
  }

  // Chance would deal other letters each time.
  void Offer() {
    machine->allowedWords = "catsopen";
    // The new letters reach the board only through this call. A key can be used more than once in
    // a word, as "possess" shows.
    machine->ReconfigureLetters();
  }
  void Set(const std::string& word) {
    Ref<Display> board = machine->object().GetBelow<Display>();
    // The display takes key numbers, not letters, so each one is looked up first.
    for (char letter : word) board->TouchOnCreate(board->NumberOf(letter));
    board->TouchOnCommit();
    Pass(0.1f);
  }

  Ref<MiniGame02> game;
  Ref<UseMachine> machine;
};

TEST_F(WordHuntTest, OffersFiveVowelsAndAtMostOneRareLetter) {
  int rare = 0;
  for (int i = 0; i < 400; ++i) {
    std::string letters = MiniGame02::genAllowedLetters();
    EXPECT_EQ(std::set<char>(letters.begin(), letters.end()).size(), 12u) << letters;
    auto count = [&letters](std::string_view of) {
      return std::ranges::count_if(letters, [of](char c) { return of.find(c) != of.npos; });
    };
    EXPECT_EQ(count("aeiou"), 5);
    EXPECT_LE(count("qkjx"), 1);
    rare += static_cast<int>(count("qkjx"));
  }
  // About three deals in ten hold a rare letter: 120 of 400. Chance alone strays by about nine, so
  // 40 leaves ample room.
  EXPECT_NEAR(rare, 120, 40);
}

TEST_F(WordHuntTest, CountsEachWordOnceByItsLength) {
  Set("cat");
  Pass(3);
  // "cat" gives 8. Neither its repetition nor the nonsense "tac" adds anything, and "coats" brings
  // 13 more, which makes 21.
  EXPECT_EQ(game->mScore, 8);
  Set("cat");
  Pass(3);
  Set("tac");
  Pass(3);
  EXPECT_EQ(game->words(), std::vector<std::string>{"cat"});
  Set("coats");
  Pass(3);
  EXPECT_EQ(game->mScore, 21);
  Pass(4);
  for (const Ref<LetterBehaviour>& letter : FindAll<LetterBehaviour>())
    EXPECT_TRUE(letter->letterDestroyed) << "the line is empty again";
}

TEST_F(WordHuntTest, ReadsWordsOfEveryLength) {
  // One word of each length from two to eight letters.
  std::vector<std::string> words{"at", "cat", "open", "tepee", "accost", "possess", "contests"};
  for (const std::string& word : words) {
    Set(word);
    Pass(2.5f);
  }
  EXPECT_EQ(game->words(), words);
}

TEST_F(WordHuntTest, LetsAWordStandThatFollowsNonsense) {
  Set("tac");
  // The word follows while the nonsense may still be lying there, and must not be cleared away
  // with it.
  Pass(1.1f);
  Set("cat");
  Pass(3);
  EXPECT_EQ(game->words(), std::vector<std::string>{"cat"});
}

TEST_F(WordHuntTest, LosesNoWordOfAQuickPlayer) {
  for (const char* word : {"cat", "open", "at"}) {
    Set(word);
    // With the tenth of a second in Set, a word comes every second.
    Pass(0.9f);
  }
  Pass(2);
  EXPECT_EQ(game->words(), (std::vector<std::string>{"cat", "open", "at"}));
}

TEST_F(WordHuntTest, LeavesNothingInTheAirWhenTimeIsUp) {
  Pass(59);
  // Orders go on right up to the end, so that letters are still on their way when it comes.
  while (game->mGameStarted) {
    Set("cat");
    Pass(0.2f);
  }
  Pass(3);
  // The last argument turns each Ref into a reference, to which the member pointer can be applied
  // as the condition.
  EXPECT_TRUE(std::ranges::all_of(FindAll<LetterBehaviour>(), &LetterBehaviour::letterDestroyed,
                                  [](const auto& letter) -> LetterBehaviour& { return *letter; }));
}

TEST_F(WordHuntTest, EndsInTheMiddleOfAWordAndBeginsAnew) {
  Set("open");
  Pass(55);
  Ref<Display> board = machine->object().GetBelow<Display>();
  while (game->mGameStarted) {  // he goes on ordering
    // Keeps an unfinished word in the machine, never committed, until the round ends.
    if (machine->instantiationStrings().size() < 3) board->TouchOnCreate(0);
    Pass(0.1f);
  }
  EXPECT_FALSE(Display::open);
  EXPECT_TRUE(game->mTimesUpObject->active());
  EXPECT_EQ(game->poem->text, "open");
  // Again is ignored shortly after the end: at half a second the result stays, at 1.2 seconds the
  // call is accepted.
  game->Again();
  Pass(0.5f);
  EXPECT_TRUE(game->mTimesUpObject->active()) << "a key that was meant for the board";
  Pass(0.7f);
  game->Again();
  Pass(3.5f);
  EXPECT_TRUE(game->mGameStarted && Display::open);
  EXPECT_TRUE(game->words().empty());
  // The new round has dealt its own letters, so they are replaced once more.
  Offer();
  Set("cat");
  Pass(3);
  EXPECT_EQ(game->mScore, 8);
}

TEST_F(WordHuntTest, TheMenuKeyLeadsHomeFromItsResult) {
  // Shortens the round, so the result is there after three seconds.
  game->mTimeInSec = 1;
  Pass(3);
  EXPECT_TRUE(game->mTimesUpObject->active());
  Input::Play("0 key Escape tap");
  Pass(1);
  EXPECT_FALSE(game) << "its scene has gone";
}

}  // namespace
