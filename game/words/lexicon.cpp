/*
 * Reads a word list and a list of opposites into two hash tables, and answers look-ups from them.
 * The words go in first, because opposites are kept only for words already known. An entry holds
 * the whole text of the other side, and the look-up picks the first known word in it.
 */
#include "game/words/lexicon.h"

#include <algorithm>
#include <vector>

#include "engine/resources/text.h"
#include "game/foundation/text_tools.h"

namespace {

std::vector<std::string_view> SplitTrimmed(std::string_view text, std::string_view separator) {
  std::vector<std::string_view> pieces = Split(text, separator);
  for (std::string_view& piece : pieces) piece = Trim(piece);
  return pieces;
}

// The views point into the file's text, so the file must outlive them; one that didn't load gives
// no lines.
std::vector<std::string_view> Lines(const Loaded<TextFile>& file) {
  std::vector<std::string_view> lines;
  if (file) lines = SplitTrimmed(file->text, "\n");
  std::erase(lines, "");
  return lines;
}

}  // namespace

Lexicon::Lexicon(const std::string& filePath, const std::string& filePathAntonyms) {
  Loaded<TextFile> words = Load<TextFile>(filePath), antonyms = Load<TextFile>(filePathAntonyms);
  std::vector<std::string_view> lines = Lines(words);
  mLexicon.reserve(lines.size());
  for (std::string_view line : lines) mLexicon.insert(ABCOnly(line));

  for (std::string_view line : Lines(antonyms)) {
    std::vector<std::string_view> sides = SplitTrimmed(line, " - ");
    // With a known word on both sides, every word entered below has an antonym to return.
    if (sides.size() < 2 || FirstKnown(sides[0]).empty() || FirstKnown(sides[1]).empty()) continue;
    // From "big, large - small, little", big and large each get "small, little"; emplace keeps an
    // earlier entry for the same word.
    for (int side : {0, 1})
      for (std::string_view piece : Split(sides[side], ","))
        if (std::string word = ABCOnly(piece); Contains(word))
          mAntonyms.emplace(std::move(word), sides[1 - side]);
  }
}

std::string Lexicon::FirstKnown(std::string_view words) const {
  for (std::string_view piece : Split(words, ","))
    if (std::string word = ABCOnly(piece); Contains(word)) return word;
  return "";
}

std::string Lexicon::GetAntonym(const std::string& word) const {
  auto found = mAntonyms.find(word);
  return found == mAntonyms.end() ? "" : FirstKnown(found->second);
}

std::string Lexicon::ABCOnly(std::string_view word) {
  std::string letters;
  for (char c : word) {
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';  // the same in every language of the system
    if (c >= 'a' && c <= 'z') letters += c;
  }
  return letters;
}

// Uses up its own copy of the letters: "book" fails on "bok" at the second o.
bool Lexicon::CanSpell(std::string_view word, std::string letters) {
  return std::ranges::all_of(word, [&letters](char letter) {
    size_t at = letters.find(letter);
    if (at == letters.npos) return false;
    letters.erase(at, 1);
    return true;
  });
}
