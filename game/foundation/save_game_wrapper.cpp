/*
 * Passes the game's values to one replaceable store and keeps that store in the form this build
 * expects. The first call of getInstance creates the preference store and brings it up to date,
 * and a store handed in later gets the same treatment once it is initialized. Word sets travel as
 * one text, whose characters are shifted on the way in and back on the way out.
 */
#include "game/foundation/save_game_wrapper.h"

#include <string_view>

#include "engine/utf8.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/preference_storage.h"

namespace {

constexpr char16_t kScramble = 0x0100;  // letters become other letters; saves depend on it
constexpr std::string_view kEndOfWord = ":1!";
// Version 1.0 left the screen's shape to the device, which remembers it next to the progress.
constexpr std::array kScreen{"ScreenHeight", "ScreenWidth", "FullScreen"};

void Add(std::string& text, char16_t character) {
  auto add = [&text](int byte) { text += static_cast<char>(byte); };
  if (character < 0x80) return add(character);
  if (character < 0x800) {
    add(0xc0 | character >> 6);
  } else {
    add(0xe0 | character >> 12);
    add(0x80 | (character >> 6 & 0x3f));
  }
  add(0x80 | (character & 0x3f));
}

// Moves every character by the same distance. The rare ones that need more than 16 bits stay.
std::string Shift(std::string_view text, char16_t distance) {
  // The sum is cut to 16 bits, which makes the way back work: "a" is 0x61 and becomes 0x161;
  // adding -0x100, which is 0xff00 here, gives 0x10061, cut to 0x61 again.
  std::string shifted;
  while (!text.empty()) {
    std::string_view before = text;
    char32_t character = TakeCharacter(text);
    if (character < 0x10000) Add(shifted, static_cast<char16_t>(character + distance));
    else shifted += before.substr(0, before.size() - text.size());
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

SaveGameWrapper::SaveGameWrapper() : mLocalStorage(std::make_unique<PreferenceStorage>()) {
  UpdateStorage();
}

void SaveGameWrapper::UpdateStorage() {
  // The old numbers must be read before the lines below overwrite them. The -1 keeps a missing
  // minor version from passing for 0, and a store that was never used has major version 0, so
  // nothing is deleted.
  if (GetInt("VersionMajor") == 1 && GetInt("VersionMinor", -1) == 0)
    for (const char* key : kScreen) Preferences::Delete(key);
  SetInt("VersionMinor", DeveloperCfg::mBuildMinor);
  SetInt("VersionMajor", DeveloperCfg::mBuildMajor);
  if (GetInt("StorageVersion") == 1)  // it kept the found words as plain text
    SetString("FoundWords", encryptString(GetString("FoundWords")));
  SetInt("StorageVersion", DeveloperCfg::mStorageStructureVersion);
}

void SaveGameWrapper::SetLocalStorage(std::unique_ptr<I_SaveGameStorage> storage) {
  // This destroys the store used so far and copies nothing. What should be carried over has to go
  // through SynchroniseStorages first.
  mLocalStorage = std::move(storage);
  if (IsInitialized()) UpdateStorage();
  OnStorageChanged();
}

void SaveGameWrapper::SynchroniseStorages(const I_SaveGameStorage& source,
                                          I_SaveGameStorage& target) {
  auto copy = [&](const char* list, auto get, auto set, auto one, auto other) {
    std::string keys = source.getString(list, "");
    for (size_t begin = 0; begin < keys.size();) {
      size_t end = std::min(keys.find('-', begin), keys.size());
      std::string key = keys.substr(begin, end - begin);
      begin = end + 1;
      // Its list may be that of a type which it had before: then it reads as whatever is named.
      auto value = (source.*get)(key, one);
      // Reading twice with different fallbacks shows whether the key really holds this type: a
      // stored 0 reads as 0 both times, while a missing one reads as 0 and then 1 and is skipped.
      if (value == (source.*get)(key, other)) (target.*set)(key, value);
    }
  };
  using S = I_SaveGameStorage;
  copy("keysInt", &S::getInt, &S::setInt, 0, 1);
  copy("keysFloat", &S::getFloat, &S::setFloat, 0.0f, 1.0f);
  copy("keysString", &S::getString, &S::setString, std::string(), std::string("-"));
}

SaveGameWrapper::Words SaveGameWrapper::GetDictionary(const std::string& key) const {
  Words words;
  std::string text = decryptString(GetString(key));
  // "cat:1!dog:1!" is cut at each "!", and each piece loses all from its ":" on, which leaves
  // "cat" and "dog". Without a last "!" the text's end closes the piece.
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
