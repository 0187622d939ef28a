/*
 * Draws rows of letters and compares their ink, the sum of how far pixels are covered, instead of
 * single pixels. Set makes a row in plain colour without a fade; a test measures it, changes a
 * field and measures again. Ink draws anew each time, so the order of measuring and changing
 * matters.
 */
#include "game/camera/type_row.h"

#include "engine/graphics/text_mesh.h"
#include "tests/drawing.h"

namespace {

struct TypeRowTest : DrawingTest {
  // How many pixels are white, in all or in some rows.
  float Ink(int from = 0, int to = kSize) {
    Draw();
    float ink = 0;
    // A pixel counts by its top byte: 255 adds 1 and 51 adds 0.2, so soft edges count in part.
    for (int y = from; y < to; ++y)
      for (int x = 0; x < kSize; ++x) ink += static_cast<float>(Pixel(picture_, x, y) >> 24) / 255;
    return ink;
  }
  TypeRow& Set(const std::string& text) {
    Ref<Object> object = MakeObject("row");
    object->transform().SetPosition(vec2(-5, -3));
    auto& row = object->Add<TypeRow>();
    row.text = text;
    row.height = kHeight;
    row.color = Color();
    row.fades = 0;
    // Called once text and height are set. The tests later change colours, fade and lit letters
    // without it.
    row.Changed();
    return row;
  }
  static constexpr float kHeight = 6;
};

TEST_F(TypeRowTest, PaintsAllOfItsInkAndLessThanItsLetters) {
  for (const char* sign : {"l", "H", "n", "o", "A", "i", "g"}) {
    SCOPED_TRACE(sign);
    Ref<Object> object = MakeObject("text");
    object->transform().SetPosition(vec2(-5, -7));
    auto& text = object->Add<TextMesh>();
    text.text = sign;
    text.font = Load<Font>("vollkorn-black");
    text.size = kHeight / 0.69f;
    text.align = Align::LowerLeft;
    float ink = Ink(), layers = Screen::layers();
    // Removed so that the row is measured alone.
    Destroy(object);

    TypeRow& row = Set(sign);
    EXPECT_NEAR(Ink(), ink, 0.2f * ink);
    EXPECT_LT(Screen::layers(), layers);
    Destroy(Ref<Object>(row.object()));
  }
}

TEST_F(TypeRowTest, FadesAtItsFoot) {
  TypeRow& row = Set("H");
  float head = Ink(0, 8), foot = Ink(8, kSize);
  row.foot = {1, 1, 1, 0};
  row.fades = 0.5f;
  EXPECT_NEAR(Ink(0, 8), head, 0.05f * head);
  // From full to nothing over the lower half of the row leaves about half of the ink there.
  EXPECT_NEAR(Ink(8, kSize), foot / 2, 0.2f * foot);
}

TEST_F(TypeRowTest, ShowsItsFirstLettersInFullWhileTheOthersAreFaint) {
  TypeRow& row = Set("ll");
  float whole = Ink();
  row.color.a = 0;
  row.foot.a = 0;
  EXPECT_EQ(Ink(), 0);
  row.alight = 1;
  // Both letters are alike, so one of them lit gives half of the whole.
  EXPECT_NEAR(Ink(), whole / 2, 0.05f * whole);
}

}  // namespace
