// The line that carries the letters of the scrambler's board. It gives under them, and springs back
// when one is taken away.
#pragma once
#include <array>

#include "engine/graphics/sprite.h"
#include "engine/ui/graphic.h"
#include "game/foundation/spring.h"

class BoardLine : public Graphic {
 public:
  Loaded<Sprite> stroke;  // a piece of it, lying

  void Load(float x, float weight);                 // in this frame, x from its middle
  void SetLength(float share) { length_ = share; }  // 0 to 1, as it runs to both edges

  void Frame() override;
  void Draw(const Rect& rect) override;

 private:
  static constexpr int kPoints = 97;  // from edge to edge
  float X(int point) const;

  std::array<float, kPoints> weight_{};
  std::array<Spring, kPoints> heights_;
  float width_ = 1280, length_ = 1;

  BOOST_DESCRIBE_CLASS(BoardLine, (Graphic), (stroke), (), ())
};
