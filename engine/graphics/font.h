// Typefaces, found where the system keeps them: Load<Font>("vollkorn"). Characters that a face
// lacks come from the next one that has them, so any language can be written in any font.
//
// Text is UTF-8. Measuring works at any time and doesn't depend on the screen; a size is the height
// of the letters' em square, in pixels on the screen and in units in the world.
#pragma once
#include <string_view>

#include "engine/math.h"
#include "engine/resources/asset.h"

class Font : public Resource {
 public:
  static constexpr const char* kFolder = "fonts";
  static std::shared_ptr<Font> Open(const std::string& name);
  ~Font() override;

  float Width(std::string_view line, float size);
  float ascent(float size) const { return ascent_ * size; }  // baseline to the top of a line
  float line_height(float size) const { return height_ * size; }
  // How many bytes of the text make its first line, the line feed or space at its end included,
  // when no line may be wider than this. At least one character fits; a width of 0 has no limit.
  size_t FirstLine(std::string_view text, float size, float width);

 private:
  float ascent_ = 0, height_ = 0;  // for a size of 1
};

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
  Asset<Font> font;
  float size = 24;
  Color color;
  Align align = Align::UpperLeft;
  bool wrap = false;  // breaks lines at the width that they are given

  BOOST_DESCRIBE_CLASS(TextStyle, (), (font, size, color, align, wrap), (), ())
};
// The room that a text takes, when its lines may be so wide.
vec2 Measure(std::string_view text, const TextStyle& style, float width = 0);
