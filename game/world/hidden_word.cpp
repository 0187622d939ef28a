/*
 * Joins the hidden words of a text with those in the register, for listing and for lookup. The
 * text is split anew at each call into pairs of a word and the one it does as. The lookup follows
 * such a pair one step, to a register entry.
 */
#include "game/world/hidden_word.h"

#include "game/foundation/text_tools.h"
#include "game/words/word_craft.h"

namespace {

constexpr std::string_view kDoesAs = " = ";

struct Line {
  std::string word, does_as;
};
std::vector<Line> Lines() {
  std::vector<Line> lines;
  for (const std::string& line :
       WordCraft::GetWordsFromTxt("EasterEggs/EasterEggWords/worldEasterEggs")) {
    // If there is just one piece, front and back are the same, and the word does as itself.
    std::vector<std::string_view> words = Split(line, kDoesAs);
    lines.push_back({std::string(words.front()), std::string(words.back())});
  }
  return lines;
}

}  // namespace

WordList HiddenWord::All() {
  std::string all;
  auto add = [&all](const std::string& word) { all += (all.empty() ? "" : "\n") + word; };
  std::vector<Line> lines = Lines();
  for (const Line& line : lines) {
    add(line.word);
    if (!Register<HiddenWord>::Find(line.does_as))
      Log::Error("text/EasterEggs/EasterEggWords/worldEasterEggs: no hidden word does what \"",
                 line.does_as, "\" should do");
  }
  // With "lichen = moss", moss is no line's first word, so it is added here; one that has its own
  // line isn't added twice.
  for (const auto& [word, entry] : Register<HiddenWord>::All())
    if (std::ranges::count(lines, word, &Line::word) == 0) add(word);
  return WordList(all);
}

// Some can't be played everywhere, and are struck out in their lists.
std::vector<std::string> HiddenWord::Collection() {
  std::vector<std::string> collection;
  for (const WordList& list :
       {WordCraft::GetWordsFromTxt("EasterEggs/EasterEggWords/heroReactions"), All(),
        WordCraft::GetWordsFromTxt("EasterEggs/EasterEggWords/heroTransforms")})
    for (const std::string& word : list)
      if (!word.empty() && word.find("***") == word.npos && !std::ranges::count(collection, word))
        collection.push_back(word);
  return collection;
}

const HiddenWord* HiddenWord::Named(const std::string& word) {
  // A line goes before a register entry of the same name, even if what it does as isn't found.
  for (const Line& line : Lines())
    if (line.word == word) return Register<HiddenWord>::Find(line.does_as);
  return Register<HiddenWord>::Find(word);
}
