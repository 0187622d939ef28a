// The English words that count, and their opposites. The build takes them out of Debian's
// dictionaries: tools/dictionary/make.sh says which, and beside it stand the words that are left
// out and the opposites that players would rather say.
#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

class Lexicon {
 public:
  // Paths of text resources: one word a line, and lines such as "big, large - small, little".
  explicit Lexicon(const std::string& filePath = "Dictionary/en-vantils.dict",
                   const std::string& filePathAntonyms = "Dictionary/en-US-antonyms.dic");

  // Words consist of lower-case letters only; ABCOnly makes any text such a word.
  bool Contains(const std::string& word) const { return mLexicon.contains(word); }
  bool ContainsAntonym(const std::string& word) const { return mAntonyms.contains(word); }
  std::string GetAntonym(const std::string& word) const;  // empty when there is none
  static std::string ABCOnly(std::string_view word);
  static bool CanSpell(std::string_view word, std::string letters);  // each serves once

 private:
  std::string FirstKnown(std::string_view words) const;  // of words with commas between them

  std::unordered_set<std::string> mLexicon;
  std::unordered_map<std::string, std::string> mAntonyms;  // what stood on the other side
};
