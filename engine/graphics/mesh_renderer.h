// Triangles that the game shapes itself, as often as every frame: water, cloth.
#pragma once
#include <vector>

#include "engine/graphics/batch.h"
#include "engine/graphics/renderer.h"

class MeshRenderer : public Renderer {
 public:
  std::vector<Batch::Corner> corners;  // their positions are seen from the object
  std::vector<int> triangles;          // three corners each, counted from 0
  Loaded<Sprite> sprite;
  Color color;
  vec2 offset{0};  // by which the sprite, if it repeats, is shifted, in times its size

  Bounds bounds() const override;
  void Draw(Batch& batch) override;

 private:
  BOOST_DESCRIBE_CLASS(MeshRenderer, (Renderer), (sprite, color, offset), (), ())
};
