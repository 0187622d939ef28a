// The triangles of a frame on their way to the screen. Renderers put theirs in, back to front;
// neighbours that share a page of pictures go out together.
#pragma once
#include "engine/graphics/sprite.h"
#include "engine/math.h"

class Batch {
 public:
  struct Corner {
    vec3 position;  // in the world
    vec2 uv;        // on the sprite, (0, 0) at its lower left and (1, 1) at its upper right
    Color color;
  };

  // A sprite (none: plain colour) stretched between the ends of two half axes. `lit`: the colour is
  // multiplied by the light that falls there.
  void Quad(const Sprite* sprite, const vec3& center, const vec2& right, const vec2& up,
            const Color& color, bool lit = false);
  // Any triangles, three indices each.
  void Triangles(const Sprite* sprite, const Corner* corners, int count, const int* indices,
                 int index_count, bool lit = false);
};
