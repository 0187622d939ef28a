// Things that bring their own translations, in five languages; everybody else reads English. What
// the play itself says stands in the tables of the LanguageManager, which knows more of them.
//
//   "TextMesh": {"font": "vollkorn"}, "TranslatableTextMesh": {},
//   "TranslatableString": {"english": "north", "german": "Norden", "french": "nord"}
#pragma once
#include <string>

#include "engine/graphics/sprite_renderer.h"
#include "engine/graphics/text_mesh.h"
#include "engine/object/component.h"

namespace myClasses {

struct Localization {
  enum Language { ENGLISH, GERMAN, FRENCH, SPANISH, ITALIAN };
  static Language GetLanguageFromSystem();
  static Language& language();  // chosen on first use, and kept
};

}  // namespace myClasses

// What is left out is said in English.
class TranslatableString : public Component {
 public:
  std::string english, german, french, italian, spanish;

  const std::string& Translation() const;

 private:
  BOOST_DESCRIBE_CLASS(TranslatableString, (Component), (english, german, french, italian, spanish),
                       (), ())
};

class TranslatableTextMesh : public Component {
 public:
  Ref<TranslatableString> text;   // none: the one beside it
  Ref<TextMesh> wrappedTextMesh;  // says it; none: the one beside it

  void Translate();

  void Start() override { Translate(); }

 private:
  BOOST_DESCRIBE_CLASS(TranslatableTextMesh, (Component), (text, wrappedTextMesh, Translate), (),
                       ())
};

// The same for a picture in which there is something to read.
class TranslatableSpriteRenderer : public Component {
 public:
  Loaded<Sprite> english, german, french, italian, spanish;
  Ref<SpriteRenderer> wrappedSpriteRenderer;  // shows it; none: the one beside it
  bool translateOnStart = true;

  void Translate();

  void Start() override {
    if (translateOnStart) Translate();
  }

 private:
  BOOST_DESCRIBE_CLASS(TranslatableSpriteRenderer, (Component),
                       (english, german, french, italian, spanish, wrappedSpriteRenderer,
                        translateOnStart, Translate),
                       (), ())
};

// A picture by the name of its file in art/TranslatableTextures, for whoever draws it by himself.
// All of them exist in English only.
class TranslatableTexture2D : public Component {
 public:
  std::string english, german, french, italian, spanish;

  Loaded<Sprite> Translation();

 private:
  std::string GetTexture2DFilename() const { return "EN/" + english; }

  Loaded<Sprite> wrappedTexture2D;

  BOOST_DESCRIBE_CLASS(TranslatableTexture2D, (Component),
                       (english, german, french, italian, spanish), (), ())
};
