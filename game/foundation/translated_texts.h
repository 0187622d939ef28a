// Texts of a scene that say their line in the player's language.
#pragma once
#include <string>

#include "engine/object/component.h"
#include "game/foundation/language_manager.h"

// Fills the canvas text beside it when it is created.
class TextLanguageChanger : public Component {
 public:
  TextKey mLanguageKey;
  std::string mPrefix, mPostfix;

  void Create() override;

 private:
  BOOST_DESCRIBE_CLASS(TextLanguageChanger, (Component), (mLanguageKey, mPrefix, mPostfix), (), ())
};

// The same for a text that stands in the world.
class TextMeshLanguage : public Component {
 public:
  TextKey mLanguageKey;

  void Create() override;

 private:
  BOOST_DESCRIBE_CLASS(TextMeshLanguage, (Component), (mLanguageKey), (), ())
};
