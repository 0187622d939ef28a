/*
 * Checks how dictionaries are read, which words the real one knows, and that the game's word lists
 * agree with it and with each other. The first test writes small files of its own with Give and
 * the last takes its text directly; the two between them read the real content, so they set its
 * root before a Lexicon is made.
 */
#include "game/words/lexicon.h"

#include "game/words/word_craft.h"
#include "tests/playground.h"

namespace {

using LexiconTest = Playground;

TEST_F(LexiconTest, ReadsWhatPeopleWriteIntoDictionaries) {
  Give("text/words", "  Hello \r\nDon't\nhello\n\n   \nup\ndown\nbelow\nhigh\nbig\nlarge\nsmall");
  // The first opposite a word gets is the one it keeps: "up" stays with "down", though "below"
  // still gets "up". Of several words on one side each gets the first known one on the other, so
  // "big" and "large" have "small", and "small" has "big". "tall" is no known word and is passed
  // over, which leaves "high" for "hello".
  Give("text/opposites",
       "up - down\r\n"
       "up - below\n"  // "up" has one already, "below" hasn't
       "big, large - small - up\n"
       "high - unheard\n"  // nobody knows the other side
       "hello - tall , high\n"
       "down, up\n");
  Lexicon lexicon("words", "opposites");

  struct {
    const char* word;
    bool known;
    const char* opposite;
  } const cases[] = {
      {"hello", true, "high"},  {"Hello", false, ""},    {"dont", true, ""},
      {"don't", false, ""},     {"up", true, "down"},    {"down", true, "up"},
      {"below", true, "up"},    {"high", true, "hello"}, {"big", true, "small"},
      {"large", true, "small"}, {"small", true, "big"},  {"tall", false, ""},
  };
  for (const auto& [word, known, opposite] : cases) {
    EXPECT_EQ(lexicon.Contains(word), known) << word;
    EXPECT_EQ(lexicon.GetAntonym(word), opposite) << word;
    EXPECT_EQ(lexicon.ContainsAntonym(word), *opposite != 0) << word;
  }
  // Capitals become small, and spaces, signs and digits are dropped.
  EXPECT_EQ(Lexicon::ABCOnly(" Ice-Cream, 2 I's"), "icecreamis");
}

TEST_F(LexiconTest, KnowsEnglish) {
  Resources::SetRoot("content");
  Lexicon lexicon;
  for (const char* word : {"up", "down", "lie", "strap", "hope", "escape"})
    EXPECT_TRUE(lexicon.Contains(word)) << word;
  for (const char* none : {"ongine", "kg", "xii", "england", "b", "ls", "shit", "shitty"})
    EXPECT_FALSE(lexicon.Contains(none)) << none;
  // Every monster's word has an opposite, and the others are what players would say.
  for (const auto& [one, other] : std::map<std::string, std::string>{{"lie", "truth"},
                                                                     {"hate", "love"},
                                                                     {"doom", "hope"},
                                                                     {"fear", "relief"},
                                                                     {"yes", "no"},
                                                                     {"close", "open"},
                                                                     {"in", "out"},
                                                                     {"over", "under"},
                                                                     {"live", "die"},
                                                                     {"friend", "enemy"},
                                                                     {"light", "heavy"}}) {
    // Asked in both directions, because a pair that is written once must work from either side.
    EXPECT_EQ(lexicon.GetAntonym(one), other);
    EXPECT_EQ(lexicon.GetAntonym(other), one);
  }
}

// Each of these lists gives its words a meaning of their own, some by their place in it. Only what
// the world does at a hidden word goes with the light of a golden one.
TEST_F(LexiconTest, WordsWithAMeaningAreWordsAndHaveOnlyOne) {
  Resources::SetRoot("content");
  Lexicon lexicon;
  // Starts with words that have a meaning already, so a list that repeats one of them fails.
  std::set<std::string> seen{"lie", "hate", "doom", "fear"};
  WordList golden = WordCraft::GetWordsFromTxt("GoldenWords/goldenWords");
  for (const char* list :
       {"GoldenWords/goldenWords", "WhiteBubbleWords/whiteBubbleWords", "BadWords/badWords",
        "EasterEggs/EasterEggWords/heroReactions", "EasterEggs/EasterEggWords/heroTransforms",
        "EasterEggs/EasterEggWords/worldEasterEggs"}) {
    const bool hidden = std::string_view(list).ends_with("worldEasterEggs");
    WordList words = WordCraft::GetWordsFromTxt(list);
    EXPECT_GT(words.size(), 0) << list;
    for (const std::string& line : words) {
      // Without " = " in the line, find returns npos and substr keeps all of it.
      std::string word = line.substr(0, line.find(" = "));  // "lawn = grass" is a lawn
      // The insertion comes first, so each word is remembered even if it is excused. A word seen
      // before passes only in the hidden list and only if it is golden.
      bool is_new = seen.insert(word).second || (hidden && golden.Contains(word));
      EXPECT_TRUE(lexicon.Contains(word) && is_new) << list << ": " << word;
    }
  }
}

TEST_F(LexiconTest, WordListsCountEveryLine) {
  WordList words("hope\nlight\n\nhope\r\nhope\n");
  // Empty lines count, also the one after the last line break, and a carriage return stays part of
  // its line. So there are six: hope, light, an empty one, hope with its return, hope, and an
  // empty one. IndexOf gives the first exact match, which is why "hope" is 0 and not 4.
  EXPECT_EQ(words.size(), 6);
  EXPECT_EQ(words.IndexOf("light"), 1);
  EXPECT_EQ(words.IndexOf("hope"), 0);
  EXPECT_EQ(words.IndexOf("hope\r"), 3);
  EXPECT_EQ(words.IndexOf("hop"), -1);
}

}  // namespace
