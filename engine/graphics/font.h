// Typefaces, found where the system keeps them: Load<Font>("vollkorn"). Characters that a face
// lacks come from the next one that has them, so any language can be written in any font.
//
// Text is UTF-8. Measuring works at any time and doesn't depend on the screen; a size is the height
// of the letters' em square, in pixels on the screen and in units in the world.
#pragma once
#include <span>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/graphics/patch.h"
#include "engine/math.h"
#include "engine/resources/resources.h"
#include "engine/utf8.h"

class Font : public Resource {
 public:
  static constexpr const char* kFolder = "fonts";
  static std::shared_ptr<Font> Open(const std::string& name);
  static Font& House();  // sets whatever names no font

  float Width(std::string_view line, float size);
  float ascent(float size) const { return ascent_ * size; }  // baseline to the top of a line
  float line_height(float size) const { return height_ * size; }
  // How many bytes of the text make its first line, the line feed or space at its end included,
  // when no line may be wider than this. At least one character fits; a width of 0 has no limit.
  size_t FirstLine(std::string_view text, float size, float width, bool* breaks_word = nullptr);
  // All its lines, as few as there can be. Those of a sentence are about equally long, and end
  // where a reader takes breath; a page fills each of them. They are good until the next call.
  const std::vector<std::string_view>& Lines(std::string_view text, float size, float width,
                                             bool* tears_word = nullptr);

  // ---- for those who draw text
  struct Glyph {
    Patch patch;    // on no page: there is nothing to be seen
    Bounds box;     // in the pixels that it was drawn with, about the pen
    float pen = 0;  // how far it is along the line, for a size of 1
  };
  // The glyphs of a line, drawn for a size of so many pixels. They are good until the next call.
  const std::vector<Glyph>& Set(std::string_view line, int pixels);
  // What to draw letters with that stand in the world and are as large as that on the screen: a
  // camera that zooms asks for hardly any new ones.
  static int PixelsFor(float size);
  static constexpr int kLargest = 256;  // pixels; larger text is drawn from these
  static constexpr int kHuge = 512;     // for single letters that are as large as a land
  // Boxes that a character's ink fills, side by side in rows from its top down, for a size of 1
  // about the pen. Whoever draws only these paints hardly a pixel in vain.
  const std::vector<Bounds>& Ink(char32_t character);
  static void BeginFrame();

 private:
  struct Face;
  struct Character {
    Face* face = nullptr;  // none: nothing to be seen and no room taken
    float advance = 0;     // for a size of 1, as all that follows
    float left = 0, right = 0;
    std::vector<Bounds> ink;  // once somebody has asked for it
  };
  static std::unordered_map<std::string, Face>& Faces();
  static Face* OpenFace(std::string_view name);
  Character& Find(char32_t character);
  float Kerning(char32_t left, char32_t right);
  // Calls `visit(character, pen, begin, end)` for each character until it says true; it lies
  // between those bytes. Gives the pen's last place.
  template <class F>
  float Walk(std::string_view text, F visit);
  // Moves the ends of a sentence's lines to where they disturb least, and says if one tears a word.
  bool TakeBreath(std::span<std::string_view> lines, float limit);

  Face* face_ = nullptr;
  float ascent_ = 0, height_ = 0;
  std::unordered_map<char32_t, Character> characters_;
  std::unordered_map<uint64_t, float> kernings_;
};

template <class F>
float Font::Walk(std::string_view text, F visit) {
  float pen = 0;
  char32_t previous = 0;
  for (std::string_view rest = text; !rest.empty();) {
    size_t begin = text.size() - rest.size();
    char32_t character = TakeCharacter(rest);
    if (previous) pen += Kerning(previous, character);
    if (visit(character, pen, begin, text.size() - rest.size())) break;
    pen += Find(character).advance;
    previous = character;
  }
  return pen;
}

enum class Align {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight,
};
BOOST_DESCRIBE_ENUM(Align, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter,
                    MiddleRight, LowerLeft, LowerCenter, LowerRight)

struct TextStyle {
  Loaded<Font> font;  // none: the house's own
  float size = 24;
  Color color;
  Align align = Align::UpperLeft;
  bool wrap = false;  // breaks lines at the width that they are given

  Font& face() const { return font ? *font : Font::House(); }

  BOOST_DESCRIBE_CLASS(TextStyle, (), (font, size, color, align, wrap), (), ())
};
// The room that a text takes, when its lines may be so wide.
vec2 Measure(std::string_view text, const TextStyle& style, float width = 0);
// How many lines it has then, or none if a word is too long for one.
int CountLines(std::string_view text, const TextStyle& style, float width);
// Whether one of its lines ends within a word of Chinese or Japanese, which know no spaces.
bool TearsWord(std::string_view text, const TextStyle& style, float width);

// Calls `place(line, at)` for each line of a text in a box, `at` being the left end of its
// baseline.
template <class F>
void SetLines(std::string_view text, const Rect& box, const TextStyle& style, F place) {
  if (text.empty()) return;
  Font& font = style.face();
  int column = static_cast<int>(style.align) % 3, row = static_cast<int>(style.align) / 3;
  const std::vector<std::string_view>& lines =
      font.Lines(text, style.size, style.wrap ? box.width : 0);
  float height = font.line_height(style.size), y = box.y + box.height - font.ascent(style.size);
  if (row > 0) y -= (box.height - height * static_cast<float>(lines.size())) * row / 2;
  for (std::string_view line : lines) {
    line = line.substr(0, line.find_last_not_of(' ') + 1);
    float room = column > 0 ? box.width - font.Width(line, style.size) : 0;
    place(line, vec2(box.x + room * column / 2, y));
    y -= height;
  }
}
