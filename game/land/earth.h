// The picture of a piece of land: ink-black soil with a living edge, and whatever its kind lets
// grow there, hang from its sides and lie in it.
#pragma once
#include <functional>
#include <random>

#include "engine/graphics/batch.h"
#include "engine/graphics/renderer.h"
#include "game/land/ground_kind.h"

class Earth : public Renderer {
 public:
  // Units from the lowest floor of its land to the bottom. Below that floor it darkens, so that all
  // floors have the same colour at the same height; a camera that sees deeper would see it end.
  static constexpr float kDepth = 16;

  // Its ink runs into that of the land beyond.
  struct Border {
    Loaded<GroundKind> kind;  // of that
    float x = 0;
    float way = 7;       // units in which it does
    float share = 0.5f;  // of the other's ink at the border; 1: that doesn't change towards it
  };
  struct Sheet {
    Loaded<GroundKind> kind;
    float left = 0, right = 0, bottom = 0;
    std::function<float(float)> top;                // how high it is, from its left to its right
    float left_neighbour = 0, right_neighbour = 0;  // how high they are
    float grain = INFINITY;                         // no two corners of its edge are farther apart
    bool begins = true;                             // its ground: other land ends at its left
    std::vector<vec2> bare;                         // from here to there nothing tall stands
    std::vector<Border> borders;                    // to land of other kinds
  };
  void Shape(const Sheet& sheet);

  // It is still being written, as a line that has come so far from where it began. Behind the line
  // the ink runs down, and then the grass stands up.
  void Write(float from, float way) { from_ = from, way_ = way; }
  bool written() const { return way_ == INFINITY; }

  Bounds bounds() const override;
  void Draw(Batch& batch) override;

 private:
  struct Net {  // two corners above each other, or more, for every step along the edge
    std::vector<Batch::Corner> corners;
    std::vector<int> triangles;
    bool lit = true;
  };
  struct Stamp {
    Patch patch;
    vec2 foot, center, right, up;
    Color color;
    float bends;
    bool lit;
  };
  struct Span {
    float left, right;
  };

  float Any(float least, float most);
  float Any(const Range& range) { return Any(range.least, range.most); }
  int Any(int count);
  const Sprite& AnyOf(const Strewn& things);

  std::vector<float> Hills(float height);
  void Tear(const Sheet& sheet);
  void AddRow(Net& net, const std::vector<vec2>& row, const Color& color);
  void Cover(const Coat& coat);
  void Bury(const Sheet& sheet, const Strewn& things);
  void BuryRow(const Sheet& sheet, const Strewn& things, float row);
  void Hang(const Sheet& sheet, const Strewn& things);
  void Grow(const Sheet& sheet, const Strewn& plants);
  void Repeat(const Sheet& sheet, const Strewn& pattern, float depth);
  Span Between(float low, float high) const;  // the soil's sides, at all of these heights
  Stamp Make(const Strewn& of, const Sprite& picture, vec2 scale, float angle);
  void Put(Stamp stamp, vec2 foot, vec2 center);

  void DrawNet(Batch& batch, const Net& net) const;
  void DrawStamps(Batch& batch, size_t first, size_t end) const;
  float WrittenBehind(float x) const { return way_ - std::abs(x - from_); }

  std::minstd_rand random_;      // the same ground every time
  Loaded<GroundKind> kind_;      // keeps its pictures
  std::vector<Net> nets_;        // the soil, then its coats
  int hills_ = 0, columns_ = 0;  // of its edge; corners in a row, the soil's first being the edge
  std::vector<vec2> sides_[2];   // left and right, from the edge down
  std::vector<Stamp> stamps_;
  size_t buried_ = 0;  // the first of them lie in the soil
  Bounds area_ = Bounds::Empty();
  float from_ = 0, way_ = INFINITY;

  BOOST_DESCRIBE_CLASS(Earth, (Renderer), (), (), ())
};
