// Texts of a scene that say their line in the player's language.
#pragma once
#include <string>

#include "engine/object/component.h"

// Fills the text beside it when it is created.
class TextLanguageChanger : public Component {
 public:
  std::string mLanguageKey, mPrefix, mPostfix;

  void Create() override;

 private:
  BOOST_DESCRIBE_CLASS(TextLanguageChanger, (Component), (mLanguageKey, mPrefix, mPostfix), (), ())
};

// A text that brings its own translations.
class TranslatableString : public Component {
 public:
  std::string english, german, french, italian, spanish;

  const std::string& Translation() const;

 private:
  BOOST_DESCRIBE_CLASS(TranslatableString, (Component), (english, german, french, italian, spanish),
                       (), ())
};
