/*
 * Cuts, trims and joins texts, and reads lists of texts or numbers out of XML. Split and Trim
 * return views into the caller's text, which must outlive them, while the letter and XML functions
 * return strings of their own. GetFloatsFromString builds on GetTextByElement and Split.
 */
#include "game/foundation/text_tools.h"

#include <algorithm>
#include <numeric>
#include <pugixml.hpp>

#include "engine/log.h"
#include "engine/number.h"
#include "engine/utf8.h"
#include "game/foundation/random_tools.h"

// There is always at least one piece: "a,,b" gives "a", "" and "b", and an empty text gives one
// empty piece. The separator must not be empty, or the search would never move on.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator) {
  std::vector<std::string_view> pieces;
  for (size_t begin = 0, end = 0; end != text.npos; begin = end + separator.size()) {
    end = text.find(separator, begin);
    pieces.push_back(text.substr(begin, end - begin));
  }
  return pieces;
}

std::string_view Trim(std::string_view text) {
  constexpr std::string_view kBlanks[] = {" ", "\t", "\r", "\v", "\f", "\u00a0", "\u3000"};
  // One pass isn't enough, as the blanks may be mixed: from " \t x" the first pass takes the space
  // and the tab, the second the space behind them. The third finds nothing and ends the loop.
  for (bool again = true; std::exchange(again, false);)
    for (std::string_view blank : kBlanks) {
      if (text.starts_with(blank)) text.remove_prefix(blank.size()), again = true;
      if (text.ends_with(blank)) text.remove_suffix(blank.size()), again = true;
    }
  return text;
}

namespace myClasses::StringManager {

std::vector<std::string> GetWordLetters(std::string_view word) {
  std::vector<std::string> letters;
  while (!word.empty()) letters.push_back(TakeSign(word));
  return letters;
}

std::string GetWord(const std::vector<std::string>& wordsArray) {
  return std::accumulate(wordsArray.begin(), wordsArray.end(), std::string());
}

// Whole letters change places, not bytes, so a letter of several bytes stays readable.
std::string GetReversedWord(const std::vector<std::string>& wordsArray) {
  return std::accumulate(wordsArray.rbegin(), wordsArray.rend(), std::string());
}

std::string GetUniqueLettersFromWords(std::string_view words) {
  std::vector<std::string> unique;
  // The first of equal letters is kept: "noon" leaves "n" and "o", which the shuffle then turns
  // into "on".
  for (std::string& letter : GetWordLetters(words))
    if (std::find(unique.begin(), unique.end(), letter) == unique.end())
      unique.push_back(std::move(letter));
  MyRandom::RandomizeArray(unique);
  return GetWord(unique);
}

}  // namespace myClasses::StringManager

namespace MyTextManager::MyXmlManager {

std::vector<std::string> GetTextByElement(const std::string& xmlElement,
                                          const Loaded<TextFile>& xmlSource) {
  pugi::xml_document document;
  // After an error the work goes on with whatever was parsed before it, so the result may be short
  // or empty.
  pugi::xml_parse_result parsed = document.load_string(xmlSource->text.c_str());
  if (!parsed)
    Log::Error(xmlSource->path(), ", byte ", static_cast<int>(parsed.offset), ": ",
               parsed.description());
  std::vector<std::string> texts;
  // Found at any depth. An element without text of its own still adds an empty string.
  for (const pugi::xpath_node& found : document.select_nodes(("//" + xmlElement).c_str()))
    texts.push_back(found.node().child_value());
  return texts;
}

std::vector<std::vector<float>> GetFloatsFromString(const std::string& xmlElement,
                                                    std::string_view devider,
                                                    const Loaded<TextFile>& xmlSource) {
  std::vector<std::vector<float>> lists;
  for (const std::string& text : GetTextByElement(xmlElement, xmlSource)) {
    std::vector<std::string_view> pieces = Split(text, devider);
    // Each number is followed by the divider, so "1;2;" splits into "1", "2" and an empty rest,
    // which goes. In "1;2" the 2 would be dropped.
    pieces.pop_back();  // nothing ends it
    std::vector<float>& numbers = lists.emplace_back();
    for (std::string_view piece : pieces)
      if (!ReadNumber(piece, numbers.emplace_back()))
        Log::Error(xmlSource->path(), ": <", xmlElement, ">: \"", piece, "\" is no number");
  }
  return lists;
}

}  // namespace MyTextManager::MyXmlManager
