// A band that follows the object and fades behind it.
#pragma once
#include <vector>

#include "engine/graphics/renderer.h"
#include "engine/graphics/ribbon.h"

class TrailRenderer : public Renderer {
 public:
  float seconds = 1;  // until what it drew has faded
  float startWidth = 0.2f, endWidth = 0;
  Color startColor, endColor{1, 1, 1, 0};
  Loaded<Sprite> sprite;
  float tiles = 0;             // as for lines; 0: it also stays where it was drawn
  bool removesItself = false;  // destroys its object once it has moved and all has faded

  void Clear();

  void Enabled() override;
  void Late() override;
  Bounds bounds() const override;
  void Draw(Batch& batch) override;

 private:
  struct Mark {
    vec3 position;
    double time;
  };
  void Fade();

  std::vector<Mark> trace_;  // the oldest first
  float faded_ = 0;          // units that it once was longer
  std::vector<RibbonPoint> ribbon_;

  BOOST_DESCRIBE_CLASS(TrailRenderer, (Renderer),
                       (seconds, startWidth, endWidth, startColor, endColor, sprite, tiles,
                        removesItself),
                       (), ())
};
