// A picture from content/art, ready to be drawn.
//
// PNG files are packed into shared pages as they are loaded, so that hundreds of different pictures
// still make one draw call. A sprite measures 1 unit for every 64 of its pixels and is held by its
// middle; content/art/sprites.json says where that differs. Later lines come on top:
//
//   { "hero/*": {"pixels_per_unit": 128, "pivot": [0.5, 0]},    pivot: from the lower left, 0 to 1
//     "ropes/chain": {"repeat": true},                          tiles along lines and meshes
//     "*rim": {"colored": true},            white, but lies on a page with coloured ones
//     "sky/glow": {"soft": "always"} }      has no edges: see Wash; "rough" on low quality only
#pragma once
#include <vector>

#include "engine/graphics/patch.h"
#include "engine/math.h"
#include "engine/resources/resources.h"

class SoftPicture;

class Sprite : public Resource {
 public:
  static constexpr const char* kFolder = "art";
  static std::shared_ptr<Sprite> Open(const std::string& path);
  ~Sprite() override;
  bool Reopen() override;
  // What was drawn last no longer needs those that have gone since.
  static void BeginFrame();

  vec2 pixels() const { return pixels_; }           // size of the picture
  vec2 size() const { return bounds_.size(); }      // in world units
  const Bounds& bounds() const { return bounds_; }  // about the pivot, in world units

  const Patch& patch() const { return patch_; }
  // The parts of a large picture where there is anything to be seen, side by side; (0, 0) is its
  // lower left, (1, 1) its upper right corner. None: all of it.
  const std::vector<Bounds>& strips() const { return strips_; }
  bool opaque() const { return opaque_; }  // nothing can be seen through it
  // None: it has edges that must be seen.
  const std::shared_ptr<const SoftPicture>& soft(bool rough) const {
    return rough ? soft_when_rough_ : soft_;
  }

 private:
  vec2 pixels_{0};
  Bounds bounds_;
  std::shared_ptr<Page> page_;
  Patch patch_;
  std::shared_ptr<const SoftPicture> soft_, soft_when_rough_;
  std::vector<Bounds> strips_;
  bool opaque_ = false;
};
