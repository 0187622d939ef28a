/*
 * Feeds hand-written translation tables to the language manager and compares the texts and faults
 * that come out. The tables lie in the test's own folder, and a manager picks its table by the
 * language code it is built with, with English filling the gaps. Faults pile up in one list, so a
 * test clears it before it provokes the next group. The last test differs: it reads the real texts
 * and the sources under game, and so depends on the working directory.
 */
#include "game/foundation/language_manager.h"

#include <nlohmann/json.hpp>
#include <regex>

#include "engine/resources/text.h"
#include "tests/playground.h"

namespace {

using LanguageManagerTest = Playground;

TEST_F(LanguageManagerTest, TextsComeInTheLanguageOfTheSystemOrInEnglish) {
  const std::string folder = "text/Dictionary/Translations/translation.";
  // Packs the edge cases of the format into one table. The first "no" wins over both later ones,
  // and the "<begin>" of the skipped third one opens no block, so "after" is still read. The block
  // of "open" never closes and swallows "lost", which is why both give NA.
  Give(folder + "english",
       "yes = yes\r\nno=no\nno=never\n"
       "\n  formula = y = z  \nno equals sign\n"
       "intro=<begin> First\n\n  Second\nx = y\nThird<end><end>\n"
       "no=<begin>again\nafter=read\n"
       "open=<begin>never closed\nlost=lost\n");
  Give(folder + "spanish", "language.code = es\nyes=sí\n");
  Give(folder + "chinese", "language.code = zh\nyes = 对");
  // One table may serve several codes, and the wide space U+3000 is trimmed like a plain one.
  Give(folder + "chinese_trad", "language.code=zh_TW zh_HK\n\u3000yes\u3000=\u3000是 \u3000");

  // A code is matched whole or by the part before its underscore: zh_HK finds the traditional
  // table, while zh_CN falls to zh and es_MX to es. A language without a table, such as it, gets
  // English, and so does a key that Spanish lacks.
  struct {
    const char *spoken, *key, *text;
  } cases[] = {
      {"en_GB", "yes", "yes"},    {"en", "no", "no"},
      {"en", "formula", "y = z"}, {"en", "intro", "First\nSecond\nx = y\nThird"},
      {"en", "x", "NA"},          {"en", "after", "read"},
      {"en", "open", "NA"},       {"en", "lost", "NA"},
      {"es_MX", "yes", "sí"},     {"es", "no", "no"},
      {"es", "", "NA"},           {"zh_HK", "yes", "是"},
      {"zh_CN", "yes", "对"},     {"it", "yes", "yes"},
      {"", "yes", "yes"},
  };
  for (const auto& c : cases)
    EXPECT_EQ(LanguageManager(c.spoken).Translate(c.key), c.text) << c.spoken << " " << c.key;
}

TEST_F(LanguageManagerTest, AMissingTextIsToldOnceAndRefusedInData) {
  Give("text/Dictionary/Translations/translation.english", "yes = yes\n");
  LanguageManager language("en");
  for (int i = 0; i < 3; ++i) EXPECT_EQ(language.Translate("no"), "NA");
  EXPECT_EQ(faults, std::vector<std::string>{"no text has the key \"no\""});
  faults.clear();

  DataSource source("menu.json");
  // An empty key passes without a fault, since data may leave a text out. The fault for "never"
  // carries the name of the source, unlike the one from Translate.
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
  Give("text/" + table, "language.code = ko\nyes = 예\nword.dog = 개\n");
  LanguageManager language("ko");
  // Compares in one direction: what English has and Korean lacks is told, but word.dog, which
  // English lacks, is not.
  language.CheckForDifferences();
  EXPECT_EQ(faults,
            (std::vector<std::string>{table + ": Missing: no", table + ": Missing: word.cat"}));
  // The "word." prefix is added by the lookup, so "dog" finds word.dog.
  EXPECT_EQ(language.GetAllWordTranslation("dog"), "개");
  EXPECT_EQ(language.GetAllWordTranslation("cat"), "") << "English is no translation";
}

TEST_F(LanguageManagerTest, ASlipOfTheHandHidesNoLanguage) {
  const std::string folder = "text/Dictionary/Translations/translation.";
  const std::string first = "language.name = x\nlanguage.typeface = vollkorn\nlanguage.code = ";
  // The English table and a are sound. From b on, each table has its own slips, and b is blamed
  // for the shared code because a came first.
  Give(folder + "english", first + "en\nyes = yes\n");
  Give(folder + "a", first + "nl\nyes = ja\n");
  Give(folder + "b", first + "nl\nyes = ja\n");
  Give(folder + "c", first + "Dutch\nyes = ja\n");
  Give(folder + "d", "language.name = x\nlanguage.typeface = volkorn\nyes = ja\n");
  Give(folder + "e", first + "no\nyes ja\nyes = ja\nyes = nei\nno = <begin> nei\n");
  LanguageManager::CheckLanguages();
  EXPECT_EQ(faults,
            (std::vector<std::string>{
                folder + "b: language.code: expected another than translation.a has, found \"nl\"",
                folder + "c: language.code: expected some such as \"nl\" or \"pt_BR\", "
                         "found \"Dutch\"",
                folder + "d: lacks language.code, as translation.english has it",
                folder + "d: language.typeface: expected a typeface of engine/graphics/font.cpp, "
                         "found \"volkorn\"",
                folder + "e: expected \"key = text\", found \"yes ja\"",
                folder + "e: yes is there twice", folder + "e: no begins, and has no <end>"}));
  faults.clear();
  for (const char* gone : {"b", "c", "d"}) std::filesystem::remove(folder_ / (folder + gone));
  // The tables read by the first check are still held, so without this the new content of e would
  // go unseen.
  Resources::Forget(typeid(TextFile));
  // Although e now lacks "yes" as well, the expected list names just the unknown key: this check
  // does not report missing texts.
  Give(folder + "e", first + "no\nyess = ja\n");
  LanguageManager::CheckLanguages();
  EXPECT_EQ(faults,
            std::vector<std::string>{folder + "e: yess: translation.english has no such text"});
}

TEST(TextsTest, EveryKeyThatTheCodeAsksForHasAText) {
  LanguageManager english("en");
  // Two alternatives: a key passed to TRANS or Translate lands in group 1, and a bare literal
  // starting with "menu." in group 2. The group that did not match is empty, so "$1$2" yields the
  // key either way. Keys put together at run time are not found.
  const std::regex asked("(?:TRANS|Translate)\\(\"([^\"]+)\"\\)|\"(menu\\.[^\"]+)\"");
  for (const auto& entry : std::filesystem::recursive_directory_iterator("game")) {
    std::string code;
    if (!Resources::ReadFile(entry.path(), code)) continue;
    for (std::sregex_iterator key(code.begin(), code.end(), asked), end; key != end; ++key)
      EXPECT_TRUE(english.Has(key->format("$1$2"))) << entry.path() << ": " << key->str();
  }
}

}  // namespace
