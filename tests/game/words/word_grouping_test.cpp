/*
 * Checks GroupWords with a table of small layouts, each written as a few letters and the words
 * expected from them. Spell turns a layout into PlacedLetter boxes and the indices that come back
 * into text, so a case is compared as one string. The order of the words counts too, since they
 * are joined as they come.
 */
#include "game/words/word_grouping.h"

#include <gtest/gtest.h>

namespace {

// Cases fill this by position, so to set a flag one has to spell out everything before it, which
// is what kUsual is for.
struct Put {
  char name;
  float x, y = 0;
  vec2 half_reach{1.2f, 0.3f};
  bool active = true, whole = true, settled = false;
};

std::string Spell(const std::vector<Put>& put) {
  std::vector<PlacedLetter> letters;
  for (const Put& p : put) {
    vec2 center(p.x, p.y);
    letters.push_back(
        {p.x, {center - p.half_reach, center + p.half_reach}, p.active, p.whole, p.settled});
  }
  std::string spelled;
  for (const auto& word : GroupWords(letters).words) {
    if (!spelled.empty()) spelled += ' ';
    // A word holds indices into letters; they fit put as well because each Put adds exactly one
    // letter, in order.
    for (int letter : word) spelled += put[letter].name;
  }
  return spelled;
}

TEST(WordGroupingTest, JoinsLettersThatTouch) {
  // With a reach of 1.2 a letter at 0 ends at 1.2: one at 2.4 begins right there and touches, one
  // at 2.5 begins at 1.3 and doesn't.
  constexpr vec2 kUsual{1.2f, 0.3f}, kThin{0.05f, 0.3f}, kTall{1.2f, 1};
  struct {
    const char* what;
    std::vector<Put> letters;
    const char* words;
  } const cases[] = {
      {"nothing", {}, ""},
      {"a single letter", {{'a', 0}}, ""},
      {"from left to right, whoever came first", {{'p', 2}, {'u', 0}}, "up"},
      {"they just touch", {{'u', 0}, {'p', 2.4f}}, "up"},
      {"a gap", {{'u', 0}, {'p', 2.5f}}, ""},
      {"two words in a row", {{'o', 0}, {'n', 2}, {'u', 6}, {'p', 8}}, "on up"},
      {"a word on a slope", {{'s', 0}, {'k', 2, 0.4f}, {'y', 4, 0.8f}}, "sky"},
      {"words above each other", {{'o', 0}, {'n', 2}, {'u', 0.1f, 5}, {'p', 2.1f, 5}}, "on up"},
      {"a tall letter opens a row of its own, and still touches",
       {{'i', 0}, {'t', 2, 0, kTall}},
       "it"},
      {"at the same place: a newcomer goes to the left end, and behind all others",
       {{'b', 0}, {'a', 0}, {'c', 1}, {'d', 1}},
       "abcd"},
      {"an inactive letter joins nothing, but ends the search",
       {{'a', 0}, {'x', 0.5f, 0, kUsual, false}, {'o', 1}, {'n', 3}},
       "on"},
      {"a letter that lost its body", {{'u', 0}, {'p', 2, 0, kUsual, true, false}, {'s', 4}}, ""},
      {"what lies beside a settled word, or before it, doesn't join it",
       {{'u', 0, 0, kUsual, true, true, true},
        {'x', 1},
        {'p', 2, 0, kUsual, true, true, true},
        {'t', 4}},
       "up"},
      {"the last of a row has no part in the next one's beginning",
       {{'a', 36, 0.5f}, {'b', 7}, {'c', 20, 5}, {'d', 3, 1}},
       ""},
      {"three letters may stand between, and an end may belong to many",
       {{'i', 0},
        {'o', 1.3f, 0, kThin},
        {'a', 1.45f, 0, kThin},
        {'u', 1.6f, 0, kThin},
        {'s', 2.2f}},
       "os as us"},
  };
  for (const auto& [what, letters, words] : cases) EXPECT_EQ(Spell(letters), words) << what;
}

}  // namespace
