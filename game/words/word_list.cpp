#include "game/words/word_list.h"

WordList::WordList(std::string_view text) {
  for (size_t begin = 0, end = 0; end != text.npos; begin = end + 1) {
    end = text.find('\n', begin);
    words_.emplace_back(text.substr(begin, end - begin));
    places_.emplace(words_.back(), size() - 1);
  }
}

int WordList::IndexOf(const std::string& word) const {
  auto found = places_.find(word);
  return found == places_.end() ? -1 : found->second;
}
