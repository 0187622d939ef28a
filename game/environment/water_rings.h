// Where something touches the water brackets open: ( ), three pairs, one after the other. They lie
// on its surface and go up and down with it.
#pragma once
#include <array>

#include "engine/graphics/renderer.h"
#include "engine/graphics/sprite.h"

class Water2D;

class WaterRings : public Renderer {
 public:
  Loaded<Sprite> sprite;  // the one on the left
  Color color;

  void Open(float x, float size);  // at a place in the world; 1 is a letter's

  Bounds bounds() const override;
  void Draw(Batch& batch) override;
  void Create() override;
  void Frame() override;

 private:
  struct Ring {
    float x, size;
    float age = 1000;  // seconds
  };
  std::array<Ring, 24> rings_;
  size_t next_ = 0;  // the oldest one gives way
  Ref<Water2D> water_;

  BOOST_DESCRIBE_CLASS(WaterRings, (Renderer), (sprite, color), (), ())
};
