#include "game/foundation/translated_texts.h"

#include "engine/object/object.h"
#include "engine/ui/text.h"
#include "game/foundation/language_manager.h"

COMPONENTS(TextLanguageChanger, TranslatableString);

void TextLanguageChanger::Create() {
  constexpr float kChineseGrowth = 1.2f;  // its characters are too dense to be read as small
  Ref<Text> text = object().Get<Text>();
  if (LanguageManager::GetInstance().isChinese())
    text->largestSize = std::floor(text->largestSize * kChineseGrowth);
  if (!mLanguageKey.empty()) text->text = mPrefix + LanguageManager::TRANS(mLanguageKey) + mPostfix;
}

const std::string& TranslatableString::Translation() const {
  switch (LanguageManager::GetInstance().GetLanguage()) {
    case Language::German: return german;
    case Language::French: return french;
    case Language::Italian: return italian;
    case Language::Spanish: return spanish;
    default: return english;
  }
}
