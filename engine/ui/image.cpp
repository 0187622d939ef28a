/*
 * Paints the whole rectangle and passes `color` on either way, with the sprite or as the fill.
 */
#include "engine/ui/image.h"

#include "engine/graphics/painter.h"

void Image::Draw(const Rect& rect) {
  if (sprite) Painter::Picture(sprite, rect, color);
  else Painter::Fill(rect, color);
}

COMPONENTS(Image);
