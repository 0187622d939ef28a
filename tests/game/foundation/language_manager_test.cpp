#include "game/foundation/language_manager.h"

#include <nlohmann/json.hpp>
#include <regex>

#include "tests/playground.h"

namespace {

using LanguageManagerTest = Playground;

TEST_F(LanguageManagerTest, TextsComeInTheLanguageOfTheSystemOrInEnglish) {
  const std::string folder = "text/Dictionary/Translations/translation.";
  Give(folder + "english",
       "yes = yes\r\nno=no\nno=never\n"
       "\n  formula = y = z  \nno equals sign\n"
       "intro=<begin> First\n\n  Second\nx = y\nThird<end><end>\n"
       "no=<begin>again\nafter=read\n"
       "open=<begin>never closed\nlost=lost\n");
  Give(folder + "spanish", "yes=sí\n");
  Give(folder + "chinese_trad", "\u3000yes\u3000=\u3000是 \u3000");

  using enum Language;
  struct {
    Language language;
    const char *key, *text;
  } cases[] = {
      {English, "yes", "yes"},       {English, "no", "no"},
      {English, "formula", "y = z"}, {English, "intro", "First\nSecond\nx = y\nThird"},
      {English, "x", "NA"},          {English, "after", "read"},
      {English, "open", "NA"},       {English, "lost", "NA"},
      {Spanish, "yes", "sí"},        {Spanish, "no", "no"},
      {Spanish, "", "NA"},           {ChineseTraditional, "yes", "是"},
      {Italian, "yes", "yes"},       {Other, "yes", "yes"},
  };
  for (const auto& c : cases)
    EXPECT_EQ(LanguageManager(c.language).Translate(c.key), c.text) << c.key;
}

TEST_F(LanguageManagerTest, AMissingTextIsToldOnceAndRefusedInData) {
  Give("text/Dictionary/Translations/translation.english", "yes = yes\n");
  LanguageManager language(Language::English);
  for (int i = 0; i < 3; ++i) EXPECT_EQ(language.Translate("no"), "NA");
  EXPECT_EQ(faults, std::vector<std::string>{"no text has the key \"no\""});
  faults.clear();

  DataSource source("menu.json");
  Json keys = {"yes", "", "never"};
  for (const Json& key : keys) {
    TextKey read;
    Read(read, Data(key, source));
  }
  EXPECT_EQ(faults, std::vector<std::string>{"menu.json: no text has the key \"never\""});
}

TEST_F(LanguageManagerTest, ALanguageTellsWhatItLacks) {
  const std::string table = "Dictionary/Translations/translation.korean";
  Give("text/Dictionary/Translations/translation.english", "yes = yes\nno = no\nword.cat = cat\n");
  Give("text/" + table, "yes = 예\nword.dog = 개\n");
  LanguageManager language(Language::Korean);
  language.CheckForDifferences();
  EXPECT_EQ(faults,
            (std::vector<std::string>{table + ": Missing: no", table + ": Missing: word.cat"}));
  EXPECT_EQ(language.GetAllWordTranslation("dog"), "개");
  EXPECT_EQ(language.GetAllWordTranslation("cat"), "") << "English is no translation";
}

TEST(TextsTest, EveryKeyThatTheCodeAsksForHasAText) {
  LanguageManager english(Language::English);
  const std::regex asked("(?:TRANS|Translate)\\(\"([^\"]+)\"\\)");
  for (const auto& entry : std::filesystem::recursive_directory_iterator("game")) {
    std::string code;
    if (!Resources::ReadFile(entry.path(), code)) continue;
    for (std::sregex_iterator key(code.begin(), code.end(), asked), end; key != end; ++key)
      EXPECT_TRUE(english.Has((*key)[1].str())) << entry.path() << ": " << (*key)[1];
  }
}

}  // namespace
