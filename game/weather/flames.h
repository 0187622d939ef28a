// Fire as a printmaker cuts it: tongues of four reds, one within the other, that lick upwards.
#pragma once
#include <vector>

#include "engine/graphics/batch.h"
#include "engine/graphics/renderer.h"

class Flames : public Renderer {
 public:
  float width = 6, height = 3;  // height: of the tallest tongue
  float tongues = 1;            // in a unit of its width
  float lean = 0;               // of their tips, in heights: the wind, or how fast it runs
  float strength = 1;           // 0: it has gone out

  Bounds bounds() const override;
  void Draw(Batch& batch) override;

 private:
  void Tongue(int number, int count, bool behind);
  void Leaf(vec2 foot, float wide, float high, float bend, float licks, const Color& color);

  std::vector<Batch::Corner> corners_;
  std::vector<int> triangles_;

  BOOST_DESCRIBE_CLASS(Flames, (Renderer), (width, height, tongues, lean, strength), (), ())
};
