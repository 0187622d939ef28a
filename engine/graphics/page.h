// A texture that many pictures share, and the room that is left on it. Colours are premultiplied
// with their alpha, so that edges have no fringe at any size.
//
// Pixels wait in memory until something is really drawn: a headless run that nobody looks at never
// sends any. With a window all of a scene's are sent in its first frame, where nobody plays yet.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/math.h"

class Page {
 public:
  enum class Kind {
    Shared,  // colours
    Single,  // one large picture
    Tile,    // one that repeats itself
    Glyphs   // letters, never drawn smaller than they are
  };
  // Room around each picture on a shared page, filled with its edge: even the smallest copy of the
  // page, an eighth of its size, then blends no neighbours.
  static constexpr int kBorder = 8;
  static constexpr int kSize = 2048;  // every device has textures of that size

  // Of white pictures only the coverage is kept: a quarter of the memory.
  Page(Kind kind, int width, int height, bool white = false);
  Page(const Page&) = delete;
  static const Page& White();  // nothing but that: whoever draws needn't look at it
  ~Page();

  bool white() const { return white_; }  // a byte for each pixel, or else four

  int width() const { return width_; }
  int height() const { return height_; }
  // Pages with many pictures have a white spot, so that plain shapes need no page of their own.
  bool has_white() const { return kind_ == Kind::Shared || kind_ == Kind::Glyphs; }
  vec2 white_spot() const { return vec2(kBorder / 2.0f) / vec2(width_, height_); }

  // Finds room for a picture and says where; false when there is none.
  bool Place(int width, int height, int& x, int& y);
  void Write(int x, int y, int width, int height, std::vector<uint8_t> pixels);
  // To the GPU's active texture unit, with all that was written. Halfway between two of its sizes,
  // a rough picture shows the nearer one and not both.
  void Bind(bool rough = false) const;
  static void SendAll();  // what was written on any page and isn't on the GPU yet

 private:
  bool shrinks() const { return kind_ != Kind::Glyphs; }

  struct Writing {
    int x, y, width, height;
    std::vector<uint8_t> pixels;
  };
  struct Ledge {  // the top of what lies on the page between here and the next ledge
    int x, y;
  };

  Kind kind_;
  bool white_;
  int width_, height_;
  std::vector<Ledge> skyline_{{0, 0}};
  mutable std::vector<Writing> writings_;
  mutable unsigned texture_ = 0;
};
