// Water without a wave. He and the letters that stand above it are seen in it once more, the other
// way up, as far as its box goes:
//
//   {"name": "still water", "position": [19, -2.3],
//    "StillWater": {"size": [30, 6], "sortingLayer": "Floor", "order": -1}}
#include <algorithm>

#include "engine/graphics/batch.h"
#include "engine/time/time.h"
#include "game/environment/cast.h"
#include "game/play/world.h"

namespace {

class StillWater : public Renderer {
 public:
  vec2 size{20, 6};  // its surface lies at its object, and is as wide

  void Frame() override {
    Ref<Object> he = World::hero;
    bool near = he && std::abs(he->transform().position().x - transform().position().x) < size.x;
    if (near && cast_.LookFor({"letter"}))
      std::ranges::stable_sort(cast_.pictures, {},
                               [](const auto& picture) { return picture->order; });
  }

  Bounds bounds() const override {
    vec2 middle = transform().position();
    return {middle - vec2(size.x / 2, size.y), middle + vec2(size.x / 2, 0)};
  }

  void Draw(Batch& batch) override {
    const Bounds water = bounds();
    cast_.ForEach([&](const SpriteRenderer& picture, const Axes& axes, vec3 center) {
      center.y = 2 * water.max.y - center.y;
      if (!water.Contains(vec2(center))) return;
      center.x += kSway * std::sin(center.y * kSlices + static_cast<float>(Time::now()));
      vec2 half = picture.sprite->size() * 0.5f;
      Color color = picture.color * picture.materialColor;
      color.a *= picture.shown * kStrength;
      batch.Quad(picture.sprite.get(), center, axes.x * half.x * kUpsideDown,
                 axes.y * half.y * kUpsideDown, color, picture.lit);
    });
  }

 private:
  static constexpr vec2 kUpsideDown{1, -1};
  static constexpr float kStrength = 0.4f;  // of what it shows
  static constexpr float kSway = 0.05f;     // units to the side, of each slice of the picture
  static constexpr float kSlices = 2.3f;    // radians by which a slice is ahead, a unit further up

  Cast cast_;  // from the hindmost to the foremost

  BOOST_DESCRIBE_CLASS(StillWater, (Renderer), (size), (), ())
};

COMPONENTS(StillWater);

}  // namespace
