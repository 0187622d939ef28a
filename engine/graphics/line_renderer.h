// A line through any number of points: ropes, beams, strokes of ink.
#pragma once
#include <vector>

#include "engine/graphics/renderer.h"
#include "engine/graphics/ribbon.h"

class LineRenderer : public Renderer {
 public:
  std::vector<vec3> points;
  bool inWorld = true;  // or else they move with the object
  float startWidth = 0.1f, endWidth = 0.1f;
  Color startColor, endColor;
  Loaded<Sprite> sprite;  // upright along the line; one that repeats can be tiled
  float tiles = 0;        // how often it stands on the line; 0: as often as keeps its shape

  Bounds bounds() const override;
  void Draw(Batch& batch) override;

 private:
  std::vector<RibbonPoint> ribbon_;

  BOOST_DESCRIBE_CLASS(LineRenderer, (Renderer),
                       (points, inWorld, startWidth, endWidth, startColor, endColor, sprite, tiles),
                       (), ())
};
