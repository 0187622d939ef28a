// A wall with light from one side. While its clip lets that shine, he, letters and monsters throw a
// shadow on it, away from the light, as if all of them were raised from the page:
//
//   {"name": "raised", "position": [27, 0], "Raised": {"size": [40, 18], "light": [3, 7],
//    "sortingLayer": "Background", "order": 40}}
#include <algorithm>

#include "engine/graphics/batch.h"
#include "game/environment/cast.h"

namespace {

class Raised : public Renderer {
 public:
  vec2 size{40, 18};   // of the wall; its object is the middle of its foot
  vec2 light{0, 7};    // where it comes from, seen from there
  float strength = 0;  // 0: everything is flat

  void Frame() override {
    if (strength <= 0) return cast_.pictures.clear();
    if (!cast_.LookFor({"letter", "monster"})) return;
    // What shines around somebody throws no shadow.
    std::erase_if(cast_.pictures, [](const Ref<SpriteRenderer>& picture) {
      return !picture->sprite || picture->sprite->soft(false);
    });
    // Those of one page go out together, and no shadow lies before another.
    std::ranges::sort(cast_.pictures, {},
                      [](const auto& picture) { return picture->sprite->patch().page; });
  }

  Bounds bounds() const override {
    vec2 foot = transform().position();
    return {foot - vec2(size.x / 2, 0), foot + vec2(size.x / 2, size.y)};
  }

  // What stands away from the wall is seen on it farther from the light. Many of them, one behind
  // the other, are as thick as type, and no thicker: farther apart they would be a crowd.
  void Draw(Batch& batch) override {
    if (strength <= 0) return;
    const vec2 lamp = vec2(transform().position()) + light;
    cast_.ForEach([&](const SpriteRenderer& picture, const Axes& axes, vec3 center) {
      if (!bounds().Contains(vec2(center))) return;
      Color shade = kShadow;
      shade.a *= picture.color.a * picture.materialColor.a * picture.shown * strength * kDark;
      const vec2 way = vec2(center) - lamp, half = picture.sprite->size() * 0.5f;
      const vec2 away = way * std::min(kThick, kThickest / std::max(glm::length(way), 1.0f));
      for (int layer = kLayers; layer > 0; --layer)
        batch.Quad(picture.sprite.get(),
                   center + vec3(away * strength * (static_cast<float>(layer) / kLayers), 0),
                   axes.x * half.x, axes.y * half.y, shade);
    });
  }

 private:
  static constexpr Color kShadow{0.16f, 0.05f, 0, 1};
  static constexpr int kLayers = 5;
  static constexpr float kThick = 0.16f;    // share of the way from the light
  static constexpr float kThickest = 0.7f;  // units
  static constexpr float kDark = 0.34f;     // each of the layers

  Cast cast_;

  BOOST_DESCRIBE_CLASS(Raised, (Renderer), (size, light, strength), (), ())
};

COMPONENTS(Raised);

}  // namespace
