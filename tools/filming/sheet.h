// Paper for people who look at a segment: photos, lines and texts, saved as one picture.
#pragma once
#include <string>
#include <string_view>

#include "engine/graphics/photo.h"
#include "engine/math.h"

class Sheet {
 public:
  static constexpr Color kPaper{0.13f, 0.13f, 0.14f, 1}, kText{0.93f, 0.92f, 0.88f, 1},
      kDim{0.6f, 0.6f, 0.6f, 1}, kFault{1, 0.42f, 0.3f, 1};

  Sheet(int width, int height, Color ground = kPaper);

  int width() const { return photo_.width; }
  int height() const { return photo_.height; }

  // Places are pixels from the upper left corner.
  void Put(const Photo& photo, int x, int y, int width, int height);
  void Fill(int x, int y, int width, int height, Color color);
  void Frame(int x, int y, int width, int height, Color color, int thickness = 2);
  void Line(vec2 from, vec2 to, Color color);
  // One line; what is wider than it may be ends with dots. Gives its width.
  int Write(std::string_view text, int x, int y, int size = 14, Color color = kText,
            int widest = 1 << 20);

  void Save(const std::string& file) const;

 private:
  void Mix(int x, int y, Color color);
  Photo photo_;
};
