/*
 * Fills the words and their index in step; emplace never overwrites, so a repeated line keeps its
 * first place.
 */
#include "game/words/word_list.h"

#include "game/foundation/text_tools.h"

WordList::WordList(std::string_view text) {
  for (std::string_view line : Split(text, "\n")) {
    words_.emplace_back(line);
    places_.emplace(words_.back(), size() - 1);
  }
}

int WordList::IndexOf(const std::string& word) const {
  auto found = places_.find(word);
  return found == places_.end() ? -1 : found->second;
}
