/*
 * Sets a text around its object and paints it glyph by glyph, each as a quad under the object's
 * pose. The size on the screen decides which glyph pictures are asked of the font; the size in the
 * world stays exact.
 */
#include "engine/graphics/text_mesh.h"

#include "engine/graphics/axes.h"
#include "engine/graphics/batch.h"
#include "engine/object/object.h"

namespace {

// Glyphs are drawn in steps of an eighth, so that a zooming camera asks for few new ones.
int PixelsFor(float size) {
  size = std::clamp(size, 8.0f, float{Font::kLargest});
  // Between two powers of two lie eight steps: for 37 the step is 32 / 8 = 4, which gives 40.
  float step = std::exp2(std::floor(std::log2(size))) / 8;
  return static_cast<int>(std::ceil(size / step) * step);
}

}  // namespace

Rect TextMesh::box() const {
  int column = static_cast<int>(align) % 3;
  return {-width * column / 2, 0, width, 0};
}

Bounds TextMesh::bounds() const {
  Axes axes(transform().pose());
  // The whole room counts to every side, not half of it, as align may put the object at an edge.
  vec2 room = Measure(text, style(), width);
  vec2 reach = abs(axes.x * room.x) + abs(axes.y * room.y);
  return {vec2(axes.origin) - reach, vec2(axes.origin) + reach};
}

void TextMesh::Draw(Batch& batch) {
  Axes axes(transform().pose());
  int pixels = PixelsFor(size * glm::length(axes.y) * batch.sharpness());
  float pixel = size / pixels;
  Font& face = style().face();
  SetLines(text, box(), style(), [&](std::string_view line, vec2 at) {
    for (const Font::Glyph& glyph : face.Set(line, pixels)) {
      if (!glyph.patch.page) continue;
      vec2 pen = at + vec2(glyph.pen * size, 0), half = glyph.box.size() * pixel * 0.5f;
      batch.Quad(glyph.patch, axes.At(pen + glyph.box.center() * pixel), axes.x * half.x,
                 axes.y * half.y, color);
    }
  });
}

COMPONENTS(TextMesh);
