/*
 * When created, each component here takes the text beside it, swaps its font for the one the
 * language manager gives for it and, if a key is set, replaces the words with their translation.
 */
#include "game/foundation/translated_texts.h"

#include "engine/graphics/text_mesh.h"
#include "engine/object/object.h"
#include "engine/ui/text.h"
#include "game/foundation/language_manager.h"

COMPONENTS(TextLanguageChanger, TextMeshLanguage);

void TextLanguageChanger::Create() {
  constexpr float kChineseGrowth = 1.2f;  // its characters are too dense to be read as small
  const LanguageManager& language = LanguageManager::GetInstance();
  Ref<Text> text = object().Get<Text>();
  text->font = language.FontLike(text->font);
  // Rounded down to a whole size, so 24 becomes 28 and not 28.8.
  if (language.isChinese()) text->largestSize = std::floor(text->largestSize * kChineseGrowth);
  // Without a key the scene's own text stays, and prefix and postfix are left out too.
  if (!mLanguageKey.empty()) text->text = mPrefix + language.Translate(mLanguageKey) + mPostfix;
}

void TextMeshLanguage::Create() {
  const LanguageManager& language = LanguageManager::GetInstance();
  Ref<TextMesh> mesh = object().Get<TextMesh>();
  mesh->font = language.FontLike(mesh->font);
  if (!mLanguageKey.empty()) mesh->text = language.Translate(mLanguageKey);
}
