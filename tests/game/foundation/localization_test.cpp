/*
 * Opens one scene in four languages and checks which text and picture its translatable parts show.
 * The object "sign" carries both the translations and the parts they change, while "speaker" holds
 * translations for two other objects that it refers to by name. The language is a static setting,
 * so it has to be set before a scene opens and put back after the test.
 */
#include "game/foundation/localization.h"

#include "engine/graphics/sprite_renderer.h"
#include "engine/graphics/text_mesh.h"
#include "tests/drawing.h"

namespace {

class LocalizationTest : public DrawingTest {
 protected:
  // The language outlives the test, so without this later tests would run in the last one set
  // here.
  ~LocalizationTest() override { Localization::language() = Localization::GetLanguageFromSystem(); }
  using Localization = myClasses::Localization;
};

TEST_F(LocalizationTest, ThingsBringTheirOwnTranslations) {
  for (const char* picture : {"north", "nord", "TranslatableTextures/EN/north"})
    GivePicture(picture, {"w"});
  Give("scenes/signs.json", R"({"objects": [{"name": "sign",
      "TextMesh": {}, "TranslatableTextMesh": {},
      "TranslatableString": {"english": "north", "german": "Norden", "spanish": "norte"},
      "SpriteRenderer": {}, "TranslatableSpriteRenderer": {"english": "north", "french": "nord"},
      "TranslatableTexture2D": {"english": "north", "french": "nord"}},
    {"name": "words", "TextMesh": {}}, {"name": "picture", "SpriteRenderer": {}},
    {"name": "speaker", "TranslatableString": {"english": "north", "german": "Norden", "spanish": "norte"},
      "TranslatableTextMesh": {"wrappedTextMesh": "words"},
      "TranslatableSpriteRenderer": {"english": "north", "french": "nord",
        "wrappedSpriteRenderer": "picture"}}]})");
  // The gaps in the data are deliberate: French has no text and German and Spanish have no
  // picture, so these cases expect the English one.
  struct {
    Localization::Language language;
    const char *text, *picture;
  } cases[] = {{Localization::ENGLISH, "north", "north"},
               {Localization::GERMAN, "Norden", "north"},
               {Localization::FRENCH, "north", "nord"},
               {Localization::SPANISH, "norte", "north"}};
  for (const auto& [language, text, picture] : cases) {
    Localization::language() = language;
    // The scene is opened anew for every language, and one frame then passes before the results
    // are read.
    ASSERT_TRUE(Open("signs"));
    Frames(1);
    const Object& sign = *FindNamed("sign");
    EXPECT_EQ(sign.Get<TextMesh>()->text, text);
    EXPECT_EQ(sign.Get<SpriteRenderer>()->sprite->path(), picture) << text;
    EXPECT_EQ(FindNamed("words")->Get<TextMesh>()->text, text);
    EXPECT_EQ(FindNamed("picture")->Get<SpriteRenderer>()->sprite->path(), picture) << text;
    // The same path is expected in all four languages, even in French, where "nord" is given: the
    // EN folder is the one that has a picture here.
    EXPECT_EQ(sign.Get<TranslatableTexture2D>()->Translation()->path(),
              "TranslatableTextures/EN/north");
  }
}

}  // namespace
