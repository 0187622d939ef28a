/*
 * A sprite's middle and half sides go through the object's pose, to be painted as one quad or
 * enclosed in an upright box.
 */
#include "engine/graphics/sprite_renderer.h"

#include "engine/graphics/axes.h"
#include "engine/graphics/batch.h"
#include "engine/object/object.h"

Bounds SpriteRenderer::bounds() const {
  Axes axes(transform().pose());
  if (!sprite) return {axes.origin, axes.origin};
  vec2 center = axes.At(sprite->bounds().center()), half = sprite->size() * 0.5f;
  // A square with half sides of 1, turned by 45 degrees, reaches 0.71 + 0.71 = 1.41.
  vec2 reach = abs(axes.x * half.x) + abs(axes.y * half.y);
  return {center - reach, center + reach};
}

void SpriteRenderer::Draw(Batch& batch) {
  if (!sprite) return;
  Axes axes(transform().pose());
  vec2 half = sprite->size() * 0.5f;
  batch.Quad(sprite.get(), axes.At(sprite->bounds().center()), axes.x * half.x, axes.y * half.y,
             color * materialColor, lit);
}

COMPONENTS(SpriteRenderer);
