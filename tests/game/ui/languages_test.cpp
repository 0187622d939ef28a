// Whatever the player reads stands in a box that was drawn for English. All languages have to fit
// into it, whole words in letters that can be read on a telephone.
#include "engine/resources/template.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/translated_texts.h"
#include "game/hints/hint_system.h"
#include "game/quotations/quote_panel.h"
#include "game/ui/hint_menu.h"
#include "game/ui/result_panel.h"
#include "tests/playground.h"

namespace {

constexpr float kReadable = 16;  // of 720 units that a screen is high
constexpr int kHints = 100;      // more than there are

// Measures texts in every language against the boxes they stand in. Sheets() finds or makes the
// tree that holds them, and ExpectRoom() does the measuring.
class LanguagesTest : public Playground {
 protected:
  LanguagesTest() {
    Engine::Begin({.scene = "hud", .saves = folder_, .headless = true});
    languages_ = LanguageManager::All();
    EXPECT_GT(languages_.size(), 1u);
  }
  ~LanguagesTest() override {
    Engine::End();
    // One test sets this static to false, so it is put back for the others.
    DeveloperCfg::mobile = true;
  }

  // The scene has some of them already, and needs no second one.
  Ref<Object> Sheets(const std::string& name) {
    // Trees go by what follows the slash: "minigames/word_hunt" is looked up as "word_hunt". With
    // no slash, npos + 1 is 0 and the whole name is used.
    Ref<Object> sheets = FindNamed(name.substr(name.find('/') + 1));
    if (!sheets) sheets = Instantiate(Load<Template>(name));
    Frames(2);
    return sheets;
  }

  // "below": what stands in the line below it.
  void ExpectRoom(const Text& place, const std::string& key, const std::string& below = "") const {
    // The sheet may be closed; it and everything above it is switched on before its box is read.
    for (Ref<Object> sheet = place.object(); sheet; sheet = sheet->parent()) sheet->SetActive(true);
    Rect room = place.object().Get<RectTransform>()->rect();
    for (const LanguageManager& language : languages_) {
      std::string text = language.Translate(key);
      if (!below.empty()) text += "\n" + language.Translate(below);
      TextStyle style{language.FontLike(place.font)};
      // A text that may shrink is measured at the smallest size allowed, for what doesn't fit at
      // that size fits at no larger one. That size has to be readable, too.
      style.size = place.bestFit ? place.smallestSize : place.size;
      style.wrap = place.wrap;
      std::string where = key + " in " + place.object().name() + ": " + text;
      EXPECT_GE(style.size, kReadable) << where;
      if (place.wrap)
        EXPECT_GT(CountLines(text, style, room.width), 0) << where << ": breaks a word";
      vec2 taken = Measure(text, style, room.width);
      // One unit too many is let pass, so that rounding fails nobody.
      EXPECT_LE(taken.x, room.width + 1) << where;
      EXPECT_LE(taken.y, room.height + 1) << where;
    }
  }

  std::vector<LanguageManager> languages_;
};

TEST_F(LanguagesTest, EveryTextFitsWhereItStands) {
  for (const char* sheets : {"hud", "scrambler", "lessons", "minigames/word_hunt"}) {
    Ref<Object> tree = Sheets(sheets);
    ASSERT_TRUE(tree) << sheets;
    // Texts with no key of their own are passed over here; the next test takes some that are
    // filled in later.
    for (const Ref<Text>& text : tree->GetAllBelow<Text>(Include::Everything))
      if (Ref<TextLanguageChanger> says = text->object().Get<TextLanguageChanger>();
          says && !says->mLanguageKey.empty())
        ExpectRoom(*text, says->mLanguageKey);
  }
}

TEST_F(LanguagesTest, WhatIsWrittenLaterFitsAsWell) {
  Object& hud = *Sheets("hud");
  Ref<Text> hint = hud.GetBelow<Hint_Menu>(Include::Everything)->hintText;
  struct {
    Ref<Text> place;
    const char* key;
    int count;
    const char* end = "";
  } later[] = {
      {hint, "hints.hint", kHints, ".1"},
      {hint, "hints.hint", kHints, ".2"},
      {hud.GetBelow<QuotePanelManager>(Include::Everything)->quoteTextObject, "quotes.", 23},
      {hud.GetBelow<ChapterResultPanel>(Include::Everything)->remark, "result.", 4}};
  // A key is put together from its parts, such as "hints.hint", "3" and ".2". Numbers without a
  // text are skipped, so a count may be too high but not too low.
  for (const auto& text : later)
    for (int i = 0; i < text.count; ++i)
      if (std::string key = text.key + std::to_string(i) + text.end;
          LanguageManager::GetInstance().Has(key))
        ExpectRoom(*text.place, key);
}

TEST_F(LanguagesTest, AHintFitsBelowThePictureTogetherWithItsWords) {
  DeveloperCfg::mobile = false;  // a telephone has a sheet for each of them
  Ref<Text> footnote = Sheets("hint_system")->Get<HintSystem>()->wordsOfWisdom;
  // Both halves share one box, ".2" on a new line below ".1", so they are measured as one text.
  for (int i = 0; i < kHints; ++i)
    if (std::string key = "hints.hint" + std::to_string(i);
        LanguageManager::GetInstance().Has(key + ".2"))
      ExpectRoom(*footnote, key + ".1", key + ".2");
}

}  // namespace
