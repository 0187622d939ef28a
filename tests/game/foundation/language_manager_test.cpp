#include "game/foundation/language_manager.h"

#include "tests/stage.h"

namespace {

using LanguageManagerTest = Stage;

TEST_F(LanguageManagerTest, TextsComeInTheLanguageOfTheSystemOrInEnglish) {
  const std::string folder = "text/Dictionary/Translations/translation.";
  Give(folder + "english",
       "yes = yes\r\nno=no\nno=never\n"
       "\n  formula = y = z  \nno equals sign\n"
       "intro=<begin> First\n\n  Second\nx = y\nThird<end>\n"
       "no=<begin>again\nafter=read\n"
       "open=<begin>never closed\nlost=lost\n");
  Give(folder + "spanish", "yes=sí\n");
  Give(folder + "chinese_trad", "yes=是");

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

}  // namespace
