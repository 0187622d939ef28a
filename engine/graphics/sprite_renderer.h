// Draws a sprite where its object stands; a negative scale flips it.
#pragma once
#include "engine/graphics/renderer.h"
#include "engine/graphics/sprite.h"

class SpriteRenderer : public Renderer {
 public:
  Loaded<Sprite> sprite;
  Color color;          // both colours are multiplied: one for clips, one for weather and light,
  Color materialColor;  // say, so that neither needs to know of the other
  bool lit = false;     // by the ambient colour and the lights: without them it is black

  Bounds bounds() const override;
  void Draw(Batch& batch) override;

 private:
  BOOST_DESCRIBE_CLASS(SpriteRenderer, (Renderer), (sprite, color, materialColor, lit), (), ())
};
