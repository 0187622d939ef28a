// The floor on which he stands lies low in the picture: the camera rises with it, and comes down
// again once he has come down. A jump changes nothing. Who comes to an edge sees what lies below.
#pragma once
#include "engine/math.h"

class FloorInView {
 public:
  // So far below the middle it lies, as a share of half the picture's height.
  static constexpr float kLow = 0.64f;
  static inline float low = kLow;

  // In every frame; `size` is half the height of what the camera sees.
  void Follow(vec2 feet, bool stands, float size, float camera);
  float least() const { return least_; }  // how low the camera may be now
  void Arrive() { arrives_ = true; }      // the picture begins there, and doesn't glide

 private:
  float Aim(vec2 feet, float size) const;

  static constexpr float kNone = -INFINITY;
  float floor_ = kNone, least_ = kNone, speed_ = 0;
  bool arrives_ = false;
};
