/*
 * Plays the antonym mini game on a hero stage, where nothing happens until Pass lets time run, so
 * the length of a wait decides which phase of the game a check sees. A test answers by standing
 * letters on the stage with Say, or by queuing them at the machine's display. The link between one
 * visit and the next is the saved list "mg01_foundwords": it is emptied before the first visit,
 * and AskFor fills it with all but one word to force a question. What counts as success is read
 * from that list, since searchWord() moves on some seconds after a word is found.
 */
#include <set>

#include "engine/graphics/sprite_renderer.h"
#include "engine/graphics/text_mesh.h"
#include "engine/random.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/machines/display.h"
#include "game/machines/use_machine.h"
#include "game/minigames/mini_game_01.h"
#include "game/monsters/lie.h"
#include "game/platform/achievement_engine.h"
#include "game/play/menu.h"
#include "game/words/lexicon.h"
#include "game/words/made_letter.h"
#include "game/words/other_word.h"
#include "game/world/hidden_word.h"
#include "tests/game/hero/hero_stage.h"

namespace {

struct AntonymizerTest : HeroStage {
  AntonymizerTest() {
    World::hero = hero->object();
    World::myHeroController = hero;
    hero->transform().SetPosition(vec2(-25, 0.1f));
    // Emptied before Begin, because the words in this list are no longer asked for, and leftovers
    // would narrow the choice.
    Saves().SetDictionary("mg01_foundwords", {});
    Begin();
  }
  // The flag is static and would outlive the fixture.
  ~AntonymizerTest() override { Menu::mMiniGame = false; }
  void Begin() {
    game = Instantiate(Load<Template>("minigames/antonymizer"), vec3(0))->Get<MiniGame01>();
    Pass(1.5f);
  }
  // All others have been found.
  void AskFor(const char* word) {
    std::vector<std::string> collection = HiddenWord::Collection();
    SaveGameWrapper::Words others(collection.begin(), collection.end());
    // With the whole collection marked as found except this word, the game has nothing else left
    // to ask.
    others.erase(word);
    Saves().SetDictionary("mg01_foundwords", others);
    // The list is written before the game is made again, and the old game gets a moment to go, so
    // that game ends up pointing at one that began with the new list.
    Destroy(game->object());
    Pass(0.1f);
    Begin();
    ASSERT_EQ(game->searchWord(), word);
  }
  static SaveGameWrapper& Saves() { return SaveGameWrapper::getInstance(); }
  // Side by side, before the machine.
  static std::vector<Ref<LetterBehaviour>> Say(const std::string& word, float x = -1) {
    std::vector<Ref<LetterBehaviour>> said;
    for (char character : word) {
      Ref<LetterBehaviour> letter = ::MakeLetter(character, {x, 0.8f, 0}, true);
      letter->transform().Translate({letter->halfscale.x, 0});
      x += 2 * letter->halfscale.x + 0.1f;
      said.push_back(letter);
    }
    return said;
  }

  Ref<MiniGame01> game;
};

// The letters are drawn by chance, hence fifty draws for each word. Vowels and q, k, j, x must be
// offered whenever the word has them; of its remaining letters at least one must be. In "goo" that
// can only be the g, so it has to come in every draw.
TEST_F(AntonymizerTest, OffersVowelsAndOneLetterMoreOfTheWord) {
  for (const char* word : {"jelly", "space", "goo", "quay", "champion"})
    for (int i = 0; i < 50; ++i) {
      std::string letters = MiniGame01::genAllowedLetters(word);
      EXPECT_EQ(std::set<char>(letters.begin(), letters.end()).size(), 12u) << letters;
      int others = 0;
      for (char letter : std::string(word)) {
        bool offered = letters.find(letter) != letters.npos;
        bool sure = std::string("aeiouqkjx").find(letter) != std::string::npos;
        if (sure) EXPECT_TRUE(offered) << word << ": " << letters;
        else others += offered;
      }
      // In "quay" the y is the only letter that isn't certain, and it may be left out.
      if (std::string(word) != "quay") EXPECT_GT(others, 0) << word << ": " << letters;
      // The four rare letters take up room only if the word needs them.
      for (char rare : std::string("qkjx"))
        if (std::string(word).find(rare) == std::string::npos)
          EXPECT_EQ(letters.find(rare), letters.npos) << word << ": " << letters;
    }
}

TEST_F(AntonymizerTest, AsksFirstForShortWordsThatCanBeSpelledAtOnce) {
  auto is_easy = [this] {
    // npos means that no letter of the word is missing from those the machine offers.
    EXPECT_EQ(game->searchWord().find_first_not_of(game->mUsemachine->allowedWords),
              std::string::npos)
        << game->searchWord() << " out of " << game->mUsemachine->allowedWords;
    EXPECT_LE(game->searchWord().size(), 5);
  };
  for (int visit = 0; visit < 10; ++visit) {
    is_easy();
    // This one skips the question, while the fixture's own Pass below lets the time run in which
    // the next word arrives.
    game->Pass();
    Pass(1.5f);
    is_easy();
    Destroy(game->object());
    Pass(0.1f);
    Begin();
  }
}

TEST_F(AntonymizerTest, WritesALongWordSoThatTheClothHoldsIt) {
  AskFor("superman");
  const TextMesh& word = *game->mSearchTextLabel;
  // Measure gives the width in the text's own units; the label's scale turns it into those in
  // which the cloth's sprite is compared.
  float width = Measure(word.text, word.style()).x * word.transform().local_scale().x;
  EXPECT_LT(width, game->object().Child("cloth")->Get<SpriteRenderer>()->sprite->size().x);
}

TEST_F(AntonymizerTest, RemembersWhatWasFoundAndAsksForTheNext) {
  std::string asked = game->searchWord();
  game->Pass();
  game->Pass();  // that one is on its way
  Pass(1.5f);
  Say(game->searchWord());
  // Read before any time passes, so it is still the word that has just been said.
  std::string found = game->searchWord();
  Pass(1.5f);
  EXPECT_TRUE(Saves().GetDictionary("mg01_foundwords").contains(found));
  // The word is saved at once but stays on show for a while: 1.5 seconds after it was said it is
  // still there, 5 seconds later another has taken its place and the letters are gone.
  EXPECT_EQ(game->searchWord(), found) << "the applause isn't over";
  Pass(5);
  EXPECT_NE(game->searchWord(), found);
  for (const Ref<LetterBehaviour>& letter : FindAll<LetterBehaviour>())
    EXPECT_TRUE(letter->letterDestroyed) << letter->letterScript->thisLetter;

  std::set<std::string> others;
  // Sixty skips would very likely bring the found word back if it were still among the candidates;
  // more than ten different words show that the skips don't circle among a few.
  for (int i = 0; i < 60; ++i) {
    game->Pass();
    Pass(1.2f);
    others.insert(game->searchWord());
  }
  EXPECT_FALSE(others.contains(found));
  EXPECT_GT(others.size(), 10u);
}

TEST_F(AntonymizerTest, SweepsAwayAFirstTryForAWholeWord) {
  Ref<Display> board = game->mUsemachine->object().GetBelow<Display>();
  // Goes through the machine instead of Say: the letters are queued, and the word is only complete
  // once the machine is no longer busy.
  auto deal = [&](const std::string& word) {
    for (char letter : word) board->AddLetterToQueue(letter);
    while (game->mUsemachine->IsBusy()) Pass(0.1f);
    Pass(1.5f);
  };
  // Kept, because searchWord() may already be another one when the list is checked.
  std::string asked = game->searchWord();
  deal("ox");
  // The first try must really stand there as a word, or there would be nothing to sweep away
  // before the right one comes.
  EXPECT_GE(WordCraft::GetHWCI("ox"), 0);
  deal(asked);
  EXPECT_TRUE(Saves().GetDictionary("mg01_foundwords").contains(asked)) << asked;
}

TEST_F(AntonymizerTest, CountsAWordThatALieWouldSwallow) {
  // Skips on to a word with an antonym, as a lie has no use for one without.
  while (words->mLexicon->GetAntonym(game->searchWord()).empty()) {
    game->Pass();
    Pass(1.2f);
  }
  World::staticLieCheckAssets = Layers::Only(0) | Layers::Only(11);
  std::string asked = game->searchWord();
  Pass(6);
  Ref<Lie> lie = ::Find<Lie>();
  ASSERT_TRUE(lie);
  std::vector<Ref<LetterBehaviour>> said = Say(asked);
  float end = said.back()->transform().position().x + said.back()->halfscale.x;
  // Say has built the word elsewhere, so it is moved as a whole until its right edge is 1.2 short
  // of the lie. If it ends at 1.5 and the lie stands at 10, way is 7.3 and the edge comes to 8.8.
  float way = lie->transform().position().x - 1.2f - end;
  for (const Ref<LetterBehaviour>& letter : said) letter->transform().Translate({way, 0});
  Pass(2);
  EXPECT_TRUE(Saves().GetDictionary("mg01_foundwords").contains(asked)) << asked;
  EXPECT_FALSE(lie->lieDetected);
}

// It comes letter by letter, and what stands there meanwhile may be a word.
TEST_F(AntonymizerTest, ShakesItsHeadAtOtherWordsButNotAtPartsOfItsOwn) {
  // "hostel" is chosen because its first four letters are a word themselves.
  AskFor("hostel");
  Ref<Animator> asked = game->object().GetBelow<OtherWord>()->object().Get<Animator>();
  Say("host");
  Pass(1.5f);
  // Without this the next check would also hold if "host" had not been read at all.
  ASSERT_GE(WordCraft::GetHWCI("host"), 0);
  EXPECT_EQ(asked->state(), "waits");
  // Far enough to the right to be a word of its own and not a continuation of "host".
  Say("ox", 9);
  Pass(1.2f);
  EXPECT_EQ(asked->state(), "another one");
}

// The next one would swallow it again.
TEST_F(AntonymizerTest, GetsWordsOutOfALieOnTheStageAndNoneBehindIt) {
  World::staticLieCheckAssets = Layers::Only(0) | Layers::Only(11);
  // The turned word has to stay to the left of this x.
  constexpr float kWing = 17;
  MakeGround("wall", {kWing + 2, 5}, {4, 10});
  Pass(5);
  Ref<Lie> lie = ::Find<Lie>();
  ASSERT_TRUE(lie);
  Say("up", lie->transform().position().x - 4.2f);
  Pass(6);
  ASSERT_GE(WordCraft::GetHWCI("down"), 0);
  // "n" is the last letter of "down", so its place bounds the whole word.
  EXPECT_LT(Find("n")->transform().position().x, kWing);
  // While "down" stands there no further lie comes; one does within three seconds of its letters
  // being destroyed.
  Pass(8);
  EXPECT_FALSE(::Find<Lie>());
  EXPECT_GE(WordCraft::GetHWCI("down"), 0);
  for (const char* letter : {"d", "o", "w", "n"})
    Find(letter)->DestroyLetter(0, "destroy");  // somebody has taken it away
  Pass(3);
  EXPECT_TRUE(::Find<Lie>());
}

TEST_F(AntonymizerTest, BeginsAnewWhenNoWordIsLeft) {
  // "hat" is the last word missing, so finding it completes the collection.
  AskFor("hat");
  EXPECT_FALSE(AchievementWrapper::getInstance().IsAchievementUnlocked("MG_ANTONYMIZER"));
  Say("hat");
  Pass(6);
  EXPECT_TRUE(AchievementWrapper::getInstance().IsAchievementUnlocked("MG_ANTONYMIZER"));
  EXPECT_FALSE(game->searchWord().empty());
  Say(game->searchWord());
  std::string found = game->searchWord();
  Pass(1.5f);
  // Exactly one entry: the full list was cleared when the game began anew, and not merely added
  // to.
  EXPECT_EQ(Saves().GetDictionary("mg01_foundwords"), SaveGameWrapper::Words{found});
}

}  // namespace
