#include "game/hints/hint_table.h"

#include <algorithm>
#include <cctype>
#include <sstream>

#include "engine/log.h"
#include "engine/number.h"
#include "engine/resources/text.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/localization.h"

namespace {

constexpr const char* kTable = "HintSystem/hints";

std::vector<std::string> Split(const std::string& text, char mark) {
  std::vector<std::string> parts;
  std::istringstream rest(text);
  for (std::string part; std::getline(rest, part, mark);) parts.push_back(part);
  return parts;
}

void ReplaceAll(std::string& text, std::string_view what, std::string_view by) {
  for (size_t at = text.find(what); at != text.npos; at = text.find(what, at + by.size()))
    text.replace(at, what.size(), by);
}

// The blank before it lets a solution be found at the beginning of the sentence, too.
std::string Capitals(std::string text) {
  std::transform(text.begin(), text.end(), text.begin(),
                 [](unsigned char letter) { return std::toupper(letter); });
  ReplaceAll(text, "\\N", "\n");
  return " " + text;
}

Hint MakeHint(int id, const std::string& sentence, std::vector<std::string> solutions,
              const std::string& definition) {
  const LanguageManager& language = LanguageManager::GetInstance();
  std::string key = Log::Join("hints.hint", id, ".");
  if (!language.Has(key + "1") || language.Translate(key + "1") == sentence)
    return {id, Capitals(sentence), std::move(solutions), "", definition};
  std::string answer = solutions.empty() ? "" : language.Translate(key + "2");
  return {id, language.Translate(key + "1"), {}, std::move(answer), ""};
}

std::vector<Hint> ReadTable() {
  std::vector<Hint> hints;
  for (const std::string& line : Split(Load<TextFile>(kTable)->text, '\n')) {
    std::vector<std::string> fields = Split(line, ';');
    int id = 0;
    if (fields.empty()) continue;
    if (fields.size() < 2 || !ReadNumber(fields[0], id)) {
      Log::Error(kTable, ": \"", line, "\" isn't \"number;sentence;WORDS-OF-IT\"");
      continue;
    }
    fields.resize(5);
    bool german = myClasses::Localization::language() == myClasses::Localization::GERMAN;
    hints.push_back(MakeHint(id, fields[1], Split(fields[2], '-'), german ? fields[4] : fields[3]));
  }
  return hints;
}

std::string Hex(const Color& color) {
  constexpr const char* kDigits = "0123456789abcdef";
  std::string hex = "#";
  for (float part : {color.r, color.g, color.b, color.a}) {
    int value = std::clamp(static_cast<int>(std::nearbyint(part * 256)), 0, 255);
    hex += kDigits[value / 16];
    hex += kDigits[value % 16];
  }
  return hex;
}

std::string Colored(const Color& color, const std::string& text) {
  return "<color=" + Hex(color) + ">" + text + "</color>";
}

}  // namespace

const Hint* Hint::Find(int id) {
  static std::vector<Hint> hints;
  static int read = -1;
  if (std::exchange(read, TextFile::reopened) != TextFile::reopened) hints = ReadTable();
  auto hint =
      std::find_if(hints.begin(), hints.end(), [id](const Hint& one) { return one.id == id; });
  return hint == hints.end() ? nullptr : &*hint;
}

std::string Hint::Highlighted(const Color& solution, const Color& rest) const {
  std::string text = wordsOfWisdom;
  for (const std::string& word : solutions)
    ReplaceAll(text, " " + word, Colored(solution, " " + word));
  if (!answer.empty()) text += "\n" + Colored(solution, answer);
  return Colored(rest, text);
}
