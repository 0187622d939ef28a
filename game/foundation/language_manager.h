// The texts that the player reads, by key, in the language of the player's system.
//
// The tables lie in content/text/Dictionary/Translations, one file for each language. A line gives
// a key its text; a text over several lines begins with <begin> and ends with <end>:
//
//   menu.resume = Resume
//   hints.hint1.1 = <begin> Letters can be pushed.
//   Set them side by side. <end>
//
// Of two lines with the same key the first one counts.
#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/device.h"
#include "engine/graphics/font.h"

// A key in a scene's file; one that has no text is refused when the file is read.
struct TextKey : std::string {
  using std::string::string;
  using std::string::operator=;
};
void Read(TextKey& out, const Data& data);

class LanguageManager {
 public:
  explicit LanguageManager(Language language);
  static const LanguageManager& GetInstance();  // chosen on first use, and kept
  // A text of the content was written while it is played. If it is one of the tables, whatever
  // shows its old words shows the new ones; false: it is another.
  static bool Show(const std::string& file);

  // In the player's language, else in English, else "NA" and a line in the log.
  static const std::string& TRANS(std::string_view key) { return GetInstance().Translate(key); }
  const std::string& Translate(std::string_view key) const;
  bool Has(std::string_view key) const { return Find(key); }

  // The typeface for plain text. Others can write the language too, but an Asian one may look
  // foreign in them: Chinese and Japanese draw some characters differently.
  Loaded<Font> font() const;
  // The one that says the player's language in place of another, and is as heavy.
  Loaded<Font> FontLike(const Loaded<Font>& other) const;

  Language GetLanguage() const { return mUsedLanguage; }
  bool IsEnglish() const { return mUsedLanguage == Language::English; }
  bool IsJapanese() const { return mUsedLanguage == Language::Japanese; }
  bool isChinese() const;
  bool isKorean() const { return mUsedLanguage == Language::Korean; }
  bool IsAsianLanguage() const;

  // What a word that was found means, where the language's table has it as "word.cat"; else empty.
  std::string GetAllWordTranslation(const std::string& key) const;
  // Tells the log which texts a language still lacks: those are shown in English.
  void CheckForDifferences() const;
  static void CheckLanguages();  // all of them

 private:
  using Table = std::map<std::string, std::string, std::less<>>;
  static LanguageManager& Instance();
  static Table Load(const std::string& language);
  const std::string* Find(std::string_view key) const;

  Language mUsedLanguage;
  Table mLanguage, mFallbackLanguage;
};
