#include "game/foundation/save_game_wrapper.h"

#include <string_view>

#include "game/foundation/developer_cfg.h"

namespace {

constexpr char16_t kScramble = 0x0100;  // letters become other letters; saves depend on it
constexpr std::string_view kEndOfWord = ":1!";

void Add(std::string& text, char16_t unit) {
  auto add = [&text](int byte) { text += static_cast<char>(byte); };
  if (unit < 0x80) return add(unit);
  if (unit < 0x800) {
    add(0xc0 | unit >> 6);
  } else {
    add(0xe0 | unit >> 12);
    add(0x80 | (unit >> 6 & 0x3f));
  }
  add(0x80 | (unit & 0x3f));
}

// Moves every UTF-16 unit of a text by the same distance. Each unit is written on its own, so that
// both halves of a rare character come back.
std::string Shift(std::string_view text, char16_t distance) {
  std::string shifted;
  auto add = [&](char32_t unit) { Add(shifted, static_cast<char16_t>(unit + distance)); };
  for (size_t i = 0; i < text.size();) {
    unsigned char first = text[i++];
    int more = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : first >= 0xc0 ? 1 : 0;
    char32_t character = more ? first & (0x3f >> more) : first;
    for (; more > 0 && i < text.size(); --more) character = character << 6 | (text[i++] & 0x3f);
    if (character >= 0x10000) {
      add(0xd7c0 + (character >> 10));
      add(0xdc00 + (character & 0x3ff));
    } else {
      add(character);
    }
  }
  return shifted;
}
std::string encryptString(std::string_view text) { return Shift(text, kScramble); }
std::string decryptString(std::string_view text) { return Shift(text, -kScramble); }

}  // namespace

SaveGameWrapper& SaveGameWrapper::getInstance() {
  static SaveGameWrapper instance;
  return instance;
}

void SaveGameWrapper::UpdateStorage() {
  PreferenceStorage storage;
  storage.setInt("VersionMinor", DeveloperCfg::mBuildMinor);
  storage.setInt("VersionMajor", DeveloperCfg::mBuildMajor);
  if (storage.getInt("StorageVersion") == 1)  // it kept the found words as plain text
    storage.setString("FoundWords", encryptString(storage.getString("FoundWords")));
  storage.setInt("StorageVersion", DeveloperCfg::mStorageStructureVersion);
}

SaveGameWrapper::Words SaveGameWrapper::GetDictionary(const std::string& key) const {
  Words words;
  std::string text = decryptString(GetString(key));
  for (size_t begin = 0; begin < text.size();) {
    size_t end = std::min(text.find('!', begin), text.size());
    std::string word = text.substr(begin, end - begin);
    word.resize(std::min(word.find(':'), word.size()));
    if (!word.empty()) words.insert(std::move(word));
    begin = end + 1;
  }
  return words;
}

void SaveGameWrapper::SetDictionary(const std::string& name, const Words& words) {
  std::string text;
  for (const std::string& word : words) text.append(word).append(kEndOfWord);
  SetString(name, encryptString(text));
}
