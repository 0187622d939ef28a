/*
 * Checks how text is broken into lines, measured and placed, using fonts loaded by name. The line
 * tests pass a text through SetLines and compare the pieces its callback receives, joined into one
 * string. Where a position is tested, the expected value is computed from the font's own metrics.
 */
#include "engine/graphics/font.h"

#include "tests/playground.h"

namespace {

using FontTest = Playground;

// A bar closes each line, so an empty line shows as two bars in a row and a text without lines as
// an empty string.
std::string Lines(std::string_view text, const TextStyle& style, float width) {
  std::string lines;
  SetLines(text, {0, 0, width, 0}, style,
           [&](std::string_view line, vec2) { lines += std::string(line) + "|"; });
  return lines;
}

TEST_F(FontTest, LinesBreakWhereTheirLanguageAllowsIt) {
  TextStyle style{Load<Font>("vollkorn"), 10};
  style.wrap = true;
  ASSERT_TRUE(style.font);
  // The box is exactly as wide as "spell a w", so that text has to stay whole while "spell a word"
  // must break after the "a".
  float width = style.font->Width("spell a w", 10);
  struct {
    const char *text, *lines;
  } cases[] = {
      {"spell a word to change the world", "spell a|word to|change|the|world|"},
      {"spell a w", "spell a w|"},
      {"a\n\nb\n", "a||b|"},
      {"incomprehensibilities", "incomp|rehensi|bilities|"},
      {"well-made words", "well-|made|words|"},
      {"拼写单词，改变世界。", "拼写单|词，|改变世|界。|"},
      {"拼写「单词", "拼写|「单词|"},
      {"한 번 단어를", "한 번|단어를|"},
      {"\xff\xffpell", "\xff\xffpell|"},
      {"", ""},
  };
  for (const auto& c : cases) EXPECT_EQ(Lines(c.text, style, width), c.lines) << c.text;
}

TEST_F(FontTest, ASentenceBreaksWhereItsReaderTakesBreath) {
  TextStyle style{Load<Font>("vollkorn"), 10};
  style.wrap = true;
  struct {
    const char *text, *lines;
    bool tears_word = false;
  } cases[] = {
      {"spell a word to see", "spell a|word to see|"},
      {"He has fallen before. It went well.", "He has fallen|before.|It went well.|"},
      {"来到桥下 桥就成了屋顶", "来到桥下|桥就成了屋顶|"},
      {"けさのやさしい一言は 言った人も", "けさのやさしい|一言は|言った人も|"},
      {"身在原地打转的人", "身在原地|打转的人|", true},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(Lines(c.text, style, 72), c.lines) << c.text;
    EXPECT_EQ(TearsWord(c.text, style, 72), c.tears_word) << c.text;
  }
}

TEST_F(FontTest, MeasuresKernAndScaleWithTheirSize) {
  Loaded<Font> font = Load<Font>("vollkorn-black");
  EXPECT_LT(font->Width("AV", 1), font->Width("A", 1) + font->Width("V", 1) - 0.1f);
  EXPECT_FLOAT_EQ(font->Width("spell", 300), 30 * font->Width("spell", 10));
  EXPECT_NEAR(font->Width("世界", 10), 20, 0.1f) << "from the font that has them";
  TextStyle style{font, 10};
  // The wider line, "spell", gives the width, and two lines give twice the line height.
  EXPECT_EQ(Measure("spell\nit", style), vec2(font->Width("spell", 10), 2 * font->line_height(10)));
  EXPECT_GT(Measure("spell: ", style).x, Measure("spell:", style).x) << "more may follow";
  EXPECT_FALSE(Load<Font>("scribble"));
}

TEST_F(FontTest, TextStandsInItsBoxAsItIsAligned) {
  TextStyle style{Load<Font>("vollkorn"), 10};
  float width = style.font->Width("up", 10), ascent = style.font->ascent(10),
        height = style.font->line_height(10);
  // The box spans 100 to 200 across and 200 to 250 upwards, and a line is placed by the left end
  // of its baseline. At the upper left its top touches 250, so the baseline lies one ascent below
  // that.
  struct {
    Align align;
    vec2 at;
  } cases[] = {{Align::UpperLeft, {100, 250 - ascent}},
               {Align::MiddleCenter, {150 - width / 2, 225 + height / 2 - ascent}},
               {Align::LowerRight, {200 - width, 200 + height - ascent}}};
  for (const auto& c : cases) {
    style.align = c.align;
    SetLines("up", {100, 200, 100, 50}, style, [&](std::string_view, vec2 at) {
      EXPECT_NEAR(at.x, c.at.x, 0.01f);
      EXPECT_NEAR(at.y, c.at.y, 0.01f);
    });
  }
}

}  // namespace
