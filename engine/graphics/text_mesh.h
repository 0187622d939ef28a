// A text that stands in the world.
#pragma once
#include <string>

#include "engine/graphics/font.h"
#include "engine/graphics/renderer.h"

class TextMesh : public Renderer {
 public:
  std::string text;
  Loaded<Font> font;
  float size = 1;  // of its letters, in units
  Color color;
  Align align = Align::MiddleCenter;  // where the object is in the text
  float width = 0;                    // lines are broken so that they are no wider; 0: never

  TextStyle style() const { return {font, size, color, align, width > 0}; }

  Bounds bounds() const override;
  void Draw(Batch& batch) override;

 private:
  Rect box() const;

  BOOST_DESCRIBE_CLASS(TextMesh, (Renderer), (text, font, size, color, align, width), (), ())
};
