// Glows, fog and veils have no edges. Where several lie over each other, they are mixed here and
// painted as one: a coarse net of colours that the GPU blends smoothly. Painted one by one, each
// would cost as much as all the rest of the picture. Machines that draw with their processors take
// long for thousands of triangles, so they get a net without the knots that nobody would miss.
#pragma once
#include <glm/vec4.hpp>
#include <memory>
#include <span>
#include <vector>

#include "engine/math.h"

// What is left of such a picture: a few pixels.
class SoftPicture {
 public:
  // Pixels are premultiplied, 4 bytes each, and rows go downwards.
  SoftPicture(const std::vector<uint8_t>& pixels, int width, int height);
  glm::vec4 At(vec2 uv) const;  // (0, 0) is its lower left corner; beyond its edges is nothing

 private:
  int width_, height_;
  std::vector<glm::vec4> pixels_;
};

struct Wash {
  std::shared_ptr<const SoftPicture> picture;
  vec2 center, right, up;  // its middle and half its sides, in a view that reaches from -1 to 1
  glm::vec4 tint;          // premultiplied
};

// What washes look like over each other, the last on top.
struct WashNet {
  struct Knot {
    vec2 place;       // in the view
    glm::vec4 color;  // premultiplied
  };
  static constexpr int kMostColumns = 65, kMostRows = 38;  // that reach across all of the view
  int columns = 0;
  std::vector<Knot> knots;  // row by row from below
  // Calls `triangle(a, b, c)` with numbers of knots.
  template <class F>
  void ForEachTriangle(F triangle) const {
    int rows = columns ? static_cast<int>(knots.size()) / columns : 0;
    for (int corner = 0; corner < (rows - 1) * columns; ++corner) {
      if (corner % columns == columns - 1) continue;
      triangle(corner, corner + 1, corner + columns + 1);
      triangle(corner, corner + columns + 1, corner + columns);
    }
  }

  // Wherever one of them can be seen; for a weak machine or not.
  void Mix(std::span<const Wash> washes, bool rough);
  void Mix(std::span<const Wash> washes, const Bounds& part, bool rough);

 private:
  void Thin();  // leaves out the rows and columns that lie straight between their neighbours
};
