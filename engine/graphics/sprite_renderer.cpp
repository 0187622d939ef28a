#include "engine/graphics/sprite_renderer.h"

#include "engine/object/object.h"

Bounds SpriteRenderer::bounds() const { return {}; }
void SpriteRenderer::Draw(Batch&) {}

COMPONENTS(SpriteRenderer);
