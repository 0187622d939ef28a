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
  float crest = 0;              // where the tallest ones stand, from -0.5 at its left end to 0.5
  float strength = 1;           // 0: it has gone out

  Bounds bounds() const override;
  void Draw(Batch& batch) override;

 protected:
  struct Tongue {
    vec2 foot;
    float wide, high;
    float bend;   // of its tip, in heights
    int number;   // each has a life of its own
    bool behind;  // in a second row, which is darker
  };
  void Add(const Tongue& tongue);
  void Paint(Batch& batch);  // what was added

 private:
  void AddRow(bool behind);
  void AddLeaf(const Tongue& tongue, float wide, float high, float licks, const Color& color);

  std::vector<Batch::Corner> corners_;
  std::vector<int> triangles_;

  BOOST_DESCRIBE_CLASS(Flames, (Renderer), (width, height, tongues, lean, crest, strength), (), ())
};
