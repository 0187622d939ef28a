/*
 * Draws one text into a small picture and measures the painted pixels to check layout, typing,
 * colours and pictures in the line. Ink() draws anew at each call, so a test changes the text or
 * its box, calls Ink() and compares the rectangle with an earlier one, the box or the font's line
 * height.
 */
#include "engine/ui/text.h"

#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "tests/drawing.h"

namespace {

// One text in the middle of a screen of 256 x 128 pixels.
class TextTest : public DrawingTest {
 protected:
  TextTest() {
    Screen::SetSize(256, 128);
    Canvas& canvas = MakeObject("canvas")->Add<Canvas>();
    // Without a reference size nothing is scaled: one unit is one pixel.
    canvas.SetReferenceSize(vec2(0));
    text = &MakeObject("text", canvas.object())->Add<Text>();
    text->font = Load<Font>("vollkorn");
    text->size = 20;
    text->align = Align::UpperLeft;
    element = text->object().Get<RectTransform>().get();
    element->SetSize({200, 100});
  }

  // What is painted, counted from the upper left corner of the text's box.
  Rect Ink() {
    Draw();
    // With nothing painted these stay infinite, so the result means something only for a text that
    // shows.
    vec2 low(INFINITY), high(-INFINITY);
    for (int y = 0; y < picture_->h; ++y)
      for (int x = 0; x < picture_->w; ++x)
        if (Pixel(picture_, x, y) >> 8) {
          low = min(low, vec2(x, y));
          high = max(high, vec2(x + 1, y + 1));
        }
    // A box of 200 x 100 in the middle begins at (28, 14). For a box of another size only the
    // width and height are of use.
    return {low.x - 28, low.y - 14, high.x - low.x, high.y - low.y};
  }

  Text* text;
  RectTransform* element;
};

TEST_F(TextTest, AlignmentWrappingAndBestFitKeepToTheBox) {
  float line = text->font->line_height(20);
  text->text = "HHH";
  Rect one = Ink();
  EXPECT_LT(one.x, 3);
  EXPECT_LT(one.y + one.height, line);

  text->align = Align::LowerRight;
  Rect moved = Ink();
  EXPECT_NEAR(moved.x + moved.width, 200, 3);
  EXPECT_NEAR(moved.y - one.y, 100 - line, 1);

  text->align = Align::UpperLeft;
  // Only one word fits into 60 pixels, so the three words make three lines.
  text->text = "HHH HHH HHH";
  element->SetSize({60, 100});
  Rect wrapped = Ink();
  EXPECT_NEAR(wrapped.width, one.width, 1);
  EXPECT_NEAR(wrapped.height, one.height + 2 * line, 1);
  text->fitHeight = true;
  Frames(1);
  EXPECT_FLOAT_EQ(element->rect().height, 3 * line);

  text->fitHeight = false;
  text->bestFit = true;
  text->smallestSize = 5;
  text->largestSize = 100;
  element->SetSize({200, 100});
  Rect large = Ink();
  EXPECT_LT(large.width, 200);
  EXPECT_GT(large.height, 60) << "on two lines it can be larger than on one";
}

TEST_F(TextTest, TypingTakesRealTime) {
  text->text = "Letters";
  float whole = Ink().width;
  // Game time stands still, so letters can only appear by real time.
  Time::SetScale(0);
  text->Type("Letters");
  Frames(5);
  float begun = Ink().width;
  EXPECT_TRUE(text->typing() && begun > 0 && begun < whole) << begun;
  Frames(15);
  EXPECT_FALSE(text->typing());
  EXPECT_EQ(Ink().width, whole);

  text->Type("Letters");
  text->FinishTyping();
  EXPECT_EQ(Ink().width, whole);
  text->Type("Other letters");
  text->text = "Letters";
  EXPECT_EQ(Ink().width, whole) << "a text that is set stands there at once";
}

TEST_F(TextTest, ColoursAndPicturesStandInTheLine) {
  GivePicture("w", {"ww", "ww"});
  text->sprites = {Load<Sprite>("w")};
  text->text = "<color=#ff0000><sprite=0></color><color=#0000ffff><sprite=0></color>";
  Rect ink = Ink();
  EXPECT_NEAR(ink.width, 40, 1) << "each takes an em";
  EXPECT_NEAR(ink.height, 20, 1);
  // The middle of the line. 10 and 30 across are the middles of the two pictures, each 20 wide.
  int y = static_cast<int>(14 + ink.y + 10);
  EXPECT_EQ(Name(Pixel(picture_, 28 + 10, y)), 'r');
  EXPECT_EQ(Name(Pixel(picture_, 28 + 30, y)), 'b');
}

}  // namespace
