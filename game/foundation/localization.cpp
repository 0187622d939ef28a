/*
 * Picks one of several translations by a single language, which is settled from the device on
 * first use and shared by all. One template chooses for words and pictures alike, and its callers
 * turn to English where the choice is empty. What is on screen changes only when Translate runs,
 * so a language set later needs another call.
 */
#include "game/foundation/localization.h"

#include "engine/device.h"
#include "engine/object/object.h"

COMPONENTS(TranslatableString, TranslatableTextMesh, TranslatableSpriteRenderer,
           TranslatableTexture2D);

using myClasses::Localization;

namespace {

// Takes any type with these five fields. The result refers into things, which has to outlive it.
template <class Things>
const auto& OfLanguage(const Things& things) {
  switch (Localization::language()) {
    case Localization::GERMAN: return things.german;
    case Localization::FRENCH: return things.french;
    case Localization::SPANISH: return things.spanish;
    case Localization::ITALIAN: return things.italian;
    default: return things.english;
  }
}

}  // namespace

Localization::Language Localization::GetLanguageFromSystem() {
  constexpr std::pair<std::string_view, Language> kKnown[] = {
      {"de", GERMAN}, {"fr", FRENCH}, {"es", SPANISH}, {"it", ITALIAN}};
  const std::string spoken = Device::language();
  // "de_AT" is cut to "de"; without '_' the whole code is compared.
  for (const auto& [code, language] : kKnown)
    if (spoken.substr(0, spoken.find('_')) == code) return language;
  return ENGLISH;
}

Localization::Language& Localization::language() {
  static Language chosen = GetLanguageFromSystem();
  return chosen;
}

const std::string& TranslatableString::Translation() const {
  const std::string& text = OfLanguage(*this);
  return text.empty() ? english : text;
}

void TranslatableTextMesh::Translate() {
  if (!text) text = object().Get<TranslatableString>();
  if (!wrappedTextMesh) wrappedTextMesh = object().Get<TextMesh>();
  wrappedTextMesh->text = text->Translation();
}

void TranslatableSpriteRenderer::Translate() {
  const Loaded<Sprite>& picture = OfLanguage(*this);
  if (!wrappedSpriteRenderer) wrappedSpriteRenderer = object().Get<SpriteRenderer>();
  wrappedSpriteRenderer->sprite = picture ? picture : english;
}

Loaded<Sprite> TranslatableTexture2D::Translation() {
  // Loaded on the first call and kept, so a later change of english has no effect.
  if (!wrappedTexture2D)
    wrappedTexture2D = Load<Sprite>("TranslatableTextures/" + GetTexture2DFilename());
  return wrappedTexture2D;
}
