/*
 * Checks ProbeBeside against small rows of letters, given as names and offsets from a hero at the
 * origin. Probe turns such a row into boxes, runs the search and flattens its result into one
 * string, which the table compares twice: for the full search and for the quick check. What is
 * found are indices into the input, so the names are looked up there.
 */
#include "game/scrambler/probe.h"

#include <gtest/gtest.h>

#include <string>

namespace {

// Letters by their names and places; each box is 1.4 wide and 0.6 high. Capitals are carved.
struct Standing {
  char name;
  float x, y = 0;
};

std::string Probe(const std::vector<Standing>& standing, bool just_check = false) {
  std::vector<ProbedLetter> letters;
  for (const Standing& letter : standing) {
    vec2 place{letter.x, 1.35f + letter.y}, half{0.7f, 0.3f};
    bool carved = std::isupper(letter.name) != 0;
    letters.push_back({{place - half, place + half}, 2.0f * half, carved});
  }
  ProbedLetters found;
  ProbeBeside({0, 0}, 0.32f, 1.35f, letters, just_check, found);
  std::string names;
  for (int letter : found.order) names += standing[letter].name;
  // A negative lowest means there is none to name; otherwise it is an index like those in order.
  // With u placed 1.6 lower the text is "abu from u +".
  if (found.lowest >= 0) names += std::string(" from ") + standing[found.lowest].name;
  return names + (found.mLettersAbove ? " +" : "");
}

TEST(ProbeTest, FindsWhatStandsBesideTheHeroInItsOrder) {
  struct Case {
    const char* what;
    std::vector<Standing> letters;
    const char *found, *found_by_check;
  };
  // The check yields two letters at most, the nearest, yet from left to right: with a at -4.4, b
  // at -2.8 and c at -1.2 it is bc.
  const Case kCases[] = {
      {"nothing", {}, "", ""},
      {"one alone can't be put into another order", {{'a', 1.2f}}, "", ""},
      {"one is too far away", {{'a', 1.2f}, {'b', 6}}, "a", "a"},
      {"a word on the right", {{'c', 4.4f}, {'a', 1.2f}, {'b', 2.8f}}, "abc", "ab"},
      {"a word on the left", {{'a', -4.4f}, {'c', -1.2f}, {'b', -2.8f}}, "abc", "bc"},
      {"he stands in the middle", {{'b', 1.2f}, {'a', -1.2f}}, "ab", "ab"},
      {"carved ones lead on", {{'s', -6}, {'b', -4.4f}, {'L', -2.8f}, {'O', -1.2f}}, "sb", "sb"},
      {"and are no letters of his", {{'a', 2.8f}, {'L', 1.2f}}, "a", "a"},
      {"one on top of the row", {{'a', 1.2f}, {'b', 2.8f}, {'t', 1.3f, 1.6f}}, "tab +", "ab"},
      {"one under the row", {{'a', 1.2f}, {'b', 2.8f}, {'u', 1.3f, -1.6f}}, "abu from u +", "ab"},
  };
  for (const Case& c : kCases) {
    EXPECT_EQ(Probe(c.letters), c.found) << c.what;
    EXPECT_EQ(Probe(c.letters, true), c.found_by_check) << c.what;
  }
}

}  // namespace
