// The lines of a text resource, each of them a word, and a quick way to a word's place among them.
#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class WordList {
 public:
  WordList() = default;
  explicit WordList(std::string_view text);  // empty lines count, too

  int size() const { return static_cast<int>(words_.size()); }
  const std::string& operator[](int i) const { return words_.at(i); }
  auto begin() const { return words_.begin(); }
  auto end() const { return words_.end(); }

  int IndexOf(const std::string& word) const;  // the first of that text, or -1
  bool Contains(const std::string& word) const { return IndexOf(word) >= 0; }

 private:
  std::vector<std::string> words_;
  std::unordered_map<std::string, int> places_;
};
