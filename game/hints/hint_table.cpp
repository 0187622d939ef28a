/*
 * Reads the table of hints and finds one by its number, in the player's language. A line becomes
 * either its own sentence, in which the words of the solution can shine, or a translation with a
 * separate answer. Find hands out a pointer into the list it keeps, and Highlighted puts the
 * colours into the text.
 */
#include "game/hints/hint_table.h"

#include <algorithm>
#include <cctype>

#include "engine/log.h"
#include "engine/number.h"
#include "engine/resources/text.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/localization.h"
#include "game/foundation/text_tools.h"

namespace {

constexpr const char* kTable = "HintSystem/hints";

void ReplaceAll(std::string& text, std::string_view what, std::string_view by) {
  // The search goes on behind what was put in. Highlighted replaces a word by itself in colour,
  // which would otherwise be found again without end.
  for (size_t at = text.find(what); at != text.npos; at = text.find(what, at + by.size()))
    text.replace(at, what.size(), by);
}

// The blank before it lets a solution be found at the beginning of the sentence, too.
std::string Capitals(std::string text) {
  std::transform(text.begin(), text.end(), text.begin(),
                 [](unsigned char letter) { return std::toupper(letter); });
  // The capitals have turned the table's \n into \N by now.
  ReplaceAll(text, "\\N", "\n");
  return " " + text;
}

Hint MakeHint(int id, std::string_view sentence, std::string_view words,
              std::string_view definition) {
  std::vector<std::string> solutions;
  for (std::string_view word : Split(words, "-"))
    if (!word.empty()) solutions.emplace_back(word);
  const LanguageManager& language = LanguageManager::GetInstance();
  std::string key = Log::Join("hints.hint", id, ".");
  if (!language.Has(key + "1") || language.Translate(key + "1") == sentence)
    return {id, Capitals(std::string(sentence)), std::move(solutions), "", std::string(definition)};
  std::string answer = solutions.empty() ? "" : language.Translate(key + "2");
  return {id, language.Translate(key + "1"), {}, std::move(answer), ""};
}

std::vector<Hint> ReadTable() {
  std::vector<Hint> hints;
  Loaded<TextFile> table = Load<TextFile>(kTable);
  for (std::string_view line : Split(table->text, "\n")) {
    std::vector<std::string_view> fields = Split(line, ";");
    int id = 0;
    if (line.empty()) continue;
    if (fields.size() < 2 || !ReadNumber(fields[0], id)) {
      Log::Error("text/", kTable, ": expected \"number;sentence;WORDS-OF-IT\", found \"", line,
                 "\"");
      continue;
    }
    // Fields that are missing become empty: a number and a sentence are enough for a hint.
    fields.resize(5);
    bool german = myClasses::Localization::language() == myClasses::Localization::GERMAN;
    hints.push_back(MakeHint(id, fields[1], fields[2], fields[german ? 4 : 3]));
  }
  return hints;
}

std::string Hex(const Color& color) {
  constexpr const char* kDigits = "0123456789abcdef";
  std::string hex = "#";
  for (float part : {color.r, color.g, color.b, color.a}) {
    // 0.5 gives 128, written 80; 1 gives 256, which is held at 255, written ff.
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
  // A new reading replaces the list, so pointers from earlier calls must not be kept.
  if (std::exchange(read, TextFile::reopened) != TextFile::reopened) hints = ReadTable();
  auto hint =
      std::find_if(hints.begin(), hints.end(), [id](const Hint& one) { return one.id == id; });
  return hint == hints.end() ? nullptr : &*hint;
}

bool Hint::HidesSolution() const {
  return !answer.empty() || std::ranges::any_of(solutions, [this](const std::string& word) {
    return wordsOfWisdom.find(" " + word) != wordsOfWisdom.npos;
  });
}

std::string Hint::Highlighted(const Color& solution, const Color& rest) const {
  std::string text = wordsOfWisdom;
  // The tags contain no blank, so a later word, sought with its blank, isn't found inside them.
  for (const std::string& word : solutions)
    ReplaceAll(text, " " + word, Colored(solution, " " + word));
  if (!answer.empty()) text += "\n" + Colored(solution, answer);
  return Colored(rest, text);
}
