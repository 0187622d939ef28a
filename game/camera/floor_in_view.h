// The floor on which he stands lies low in the picture: the camera rises with it, and comes down
// again once he has come down. A jump changes nothing. Who comes to an edge sees what lies below.
#pragma once
#include "engine/math.h"

struct HowItIsSeen {
  // So far below the middle it lies, as a share of half the picture's height.
  static constexpr float kLow = 0.64f;
  float low = kLow;
  bool deep = true;        // there is something to see below an edge
  float still = INFINITY;  // there the picture's middle stays, whatever carries him
};

class FloorInView {
 public:
  static constexpr float kLow = HowItIsSeen::kLow;
  static inline HowItIsSeen here;  // where he is; what he only jumps into changes nothing
  static void AsEver() { here = {}; }

  // Where he is now. What else the camera looks at doesn't count.
  void Stand(vec2 feet, bool stands);
  // In every frame; `size` is half the height of what the camera sees.
  void Settle(float size);
  // How low the camera may be now.
  float least() const { return least_; }
  // Where it stands still it is no higher, either.
  float highest() const { return seen_.still < INFINITY && least_ > kNone ? least_ : INFINITY; }
  // How high it may be: above that it would lose him where he stands.
  float most() const { return most_; }
  // The picture begins where he appears next, and doesn't glide there.
  void Arrive() { floor_ = kNone, most_ = INFINITY, arrives_ = kArriving; }
  bool arrives() const { return arrives_ > 0; }

 private:
  bool Jumps();
  float Aim(float size) const;

  static constexpr float kNone = -INFINITY;
  static constexpr int kArriving = 6;  // until he stands, and all places have noticed him
  vec2 feet_{0};
  float floor_ = kNone, least_ = kNone, speed_ = 0;
  HowItIsSeen seen_;
  float left_ = kNone;  // as high were his feet when they last stood
  bool stood_ = false;  // on that floor; a fall may end in an abyss, which nobody follows
  float most_ = INFINITY;
  int arrives_ = kArriving;  // so many frames more
};
