#include "game/words/word_list.h"

std::vector<std::string_view> Split(std::string_view text, std::string_view separator) {
  std::vector<std::string_view> pieces;
  for (size_t begin = 0, end = 0; end != text.npos; begin = end + separator.size()) {
    end = text.find(separator, begin);
    pieces.push_back(text.substr(begin, end - begin));
  }
  return pieces;
}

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
