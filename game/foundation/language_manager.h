// The texts that the player reads, by key, in the language of the player's system.
//
// Each file of content/text/Dictionary/Translations is a language. A line gives a key its text; a
// text over several lines begins with <begin> and ends with <end>:
//
//   language.code = pt
//   menu.resume = Retomar
//   menu.help.text = <begin> The letters speak English.
//   A few short words are enough. <end>
//
// Of two lines with the same key the first one counts.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/font.h"

// A key in a scene's file; one that has no text is refused when the file is read.
struct TextKey : std::string {
  using std::string::string;
  using std::string::operator=;
};
void Read(TextKey& out, const Data& data);

class LanguageManager {
 public:
  // As the system calls it: "pt_BR" finds the file whose language.code names it, else that of "pt".
  explicit LanguageManager(const std::string& spoken);
  static const LanguageManager& GetInstance();  // chosen on first use, and kept
  static std::vector<LanguageManager> All();    // one for each file
  // A text of the content was written while it is played. If it is one of the tables, whatever
  // shows its old words shows the new ones; false: it is another.
  static bool Show(const std::string& file);

  // In the player's language, else in English, else "NA" and a line in the log.
  static const std::string& TRANS(std::string_view key) { return GetInstance().Translate(key); }
  // What stands before a value, with the colon that the language writes: "Niveau :".
  static std::string Label(std::string_view key) { return TRANS(key) + TRANS("language.colon"); }
  const std::string& Translate(std::string_view key) const;
  bool Has(std::string_view key) const { return Find(key); }

  // The typeface that says the player's language in place of another, and is as heavy. Others can
  // write it too, but it may look foreign in them: Chinese and Japanese draw some characters
  // differently.
  Loaded<Font> FontLike(const Loaded<Font>& other) const;

  // The first code of its file, or what the system speaks when there is none for that.
  const std::string& GetLanguage() const { return mUsedLanguage; }
  bool IsEnglish() const { return Is("en"); }
  bool IsJapanese() const { return Is("ja"); }
  bool isChinese() const { return Is("zh"); }
  bool isKorean() const { return Is("ko"); }
  bool IsAsianLanguage() const { return isChinese() || IsJapanese() || isKorean(); }

  // What a word that was found means, where the language's table has it as "word.cat"; else empty.
  std::string GetAllWordTranslation(const std::string& key) const;
  // Tells the log which texts a language still lacks: those are shown in English.
  void CheckForDifferences() const;
  static void CheckLanguages();  // all of them: whatever a slip of the hand would hide

 private:
  using Table = std::map<std::string, std::string, std::less<>>;
  LanguageManager(std::string file, const std::string& spoken);
  static LanguageManager& Instance();
  using Faults = std::vector<std::string>;
  static Table Load(const std::string& file, Faults* faults = nullptr);
  Faults FaultsOfTable() const;
  const std::string* Find(std::string_view key) const;
  bool Speaks(const std::string& code) const;
  bool Is(std::string_view language) const {  // wherever it is spoken
    return mUsedLanguage.substr(0, mUsedLanguage.find('_')) == language;
  }

  std::string file_, mUsedLanguage;
  Table mLanguage, mFallbackLanguage;
};
