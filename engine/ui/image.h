// A picture on a canvas, stretched over its element. Without a sprite it is plain colour.
#pragma once
#include "engine/graphics/sprite.h"
#include "engine/ui/graphic.h"

class Image : public Graphic {
 public:
  Loaded<Sprite> sprite;

  void Draw(const Rect& rect) override;

 private:
  BOOST_DESCRIBE_CLASS(Image, (Graphic), (sprite), (), ())
};
