// The picture of a piece of ground: ink-black earth with a living edge, and old letters in it.
#pragma once
#include <functional>
#include <random>

#include "engine/graphics/batch.h"
#include "engine/graphics/renderer.h"

class Earth : public Renderer {
 public:
  struct Sheet {
    float left = 0, right = 0, bottom = 0;
    std::function<float(float)> top;                // how high it is, from its left to its right
    float left_neighbour = 0, right_neighbour = 0;  // how high they are
    float grain = 0.4f;                             // between two corners of its edge
  };
  void Shape(const Sheet& sheet);

  // It is still being written, as a line that has come so far from where it began. Behind the line
  // the ink runs down, and then the grass stands up.
  void Write(float from, float way) { from_ = from, way_ = way; }
  bool written() const { return way_ == INFINITY; }

  Bounds bounds() const override;
  void Draw(Batch& batch) override;

 private:
  struct Stamp {
    Loaded<Sprite> picture;
    vec2 foot, center, right, up;
    Color color;
    bool buried = false;
  };

  float Any(float least, float most);
  int Any(int count);
  void Tear(const Sheet& sheet);
  void AddRow(const std::vector<vec2>& row);
  void Grow(const Sheet& sheet);
  void Bury(const Sheet& sheet);
  void Put(const std::string& name, vec2 place, vec2 scale, float angle, float strength);

  float WrittenBehind(float x) const { return way_ - std::abs(x - from_); }

  std::minstd_rand random_;  // the same ground every time
  std::vector<Batch::Corner> corners_;
  std::vector<int> triangles_;
  int columns_ = 0;  // corners in a row; the first row is the edge
  std::vector<Stamp> stamps_;
  Bounds area_ = Bounds::Empty();
  float from_ = 0, way_ = INFINITY;

  BOOST_DESCRIBE_CLASS(Earth, (Renderer), (), (), ())
};
