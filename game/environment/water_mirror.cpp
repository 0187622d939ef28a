#include "game/environment/water_mirror.h"

#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/camera/moods.h"

COMPONENTS(WaterMirror);

namespace {

// ---- paths of light
constexpr float kSunPath = 3.4f;     // units: half as wide as that of the sun
constexpr float kSunShines = 0.95f;  // how strong it is, in times of its haze
constexpr float kLampPath = 0.7f;    // that of a lamp, in times of how far it shines
constexpr float kLampsShine = 2;     // how strong it is, in times of the lamp
constexpr float kLampsReach = 9;     // units from a lamp down to the water, at most
constexpr float kLampsSink = 3;      // units that one may lie below it: words have theirs there
constexpr double kFlash = 0.05;      // seconds that lightning is seen

// ---- so much of its colour is left where it gets dark
constexpr float kBelow = 0.25f;
constexpr float kShinesBelow = 0.75f;  // in a path of light

// 1 in the middle of a path, and 0 far beside it.
float Path(float away, float width) {
  float near = 1 / (1 + away * away / (width * width));
  return near * near;
}

}  // namespace

void WaterMirror::Flash(float bright) {
  flash_ = bright;
  flashed_at_ = Time::now();
}

void WaterMirror::Draw(Batch& batch) {
  Reflect(batch.view());
  MeshRenderer::Draw(batch);
}

void WaterMirror::Reflect(const Batch::View& view) {
  if (!air_) air_ = Find<Moods>();
  const Color calm = air_ ? sky * air_->light().paper : sky;
  const size_t count = corners.size() / 3;  // in each of its rows, the last being the deepest
  const float left = transform().position().x;
  for (size_t k = 0; k < count; ++k) {
    Color shine = ShineAt(left + corners[k].position.x, view);
    float strength = std::exchange(shine.a, sky.a);
    corners[k].color = Lerp(calm, shine, strength);
    corners[count + k].color =
        Lerp(corners[2 * count + k].color, corners[k].color, Lerp(kBelow, kShinesBelow, strength));
  }
}

// Of all lights there, mixed. Its alpha is how strong they are.
Color WaterMirror::ShineAt(float x, const Batch::View& view) const {
  vec3 mixed(0);
  float strength = 0;
  auto add = [&](const vec3& color, float share) {
    mixed += color * share;
    strength += share;
  };
  if (Time::now() - flashed_at_ < kFlash) add(vec3(1), flash_);
  if (Ref<Object> sun = air_ ? air_->object().Child("sun") : nullptr) {
    const Color& haze = air_->light().haze;
    add({haze.r, haze.g, haze.b},
        Path(x - sun->transform().position().x, kSunPath) * air_->light().shine * kSunShines);
  }
  const float top = transform().position().y + corners[0].position.y;
  for (int i = 0; i < view.lamps; ++i) {
    const Batch::Lamp& lamp = view.lamp[i];
    float high = lamp.position.y - top;
    float bright = std::max({lamp.color.r, lamp.color.g, lamp.color.b});
    if (high < -kLampsSink || high > kLampsReach || bright <= 0) continue;
    add(lamp.color / bright, Path(x - lamp.position.x, lamp.range * kLampPath) * bright *
                                 kLampsShine * (1 - std::abs(high) / kLampsReach));
  }
  if (strength == 0) return {0, 0, 0, 0};
  mixed /= strength;
  return {mixed.r, mixed.g, mixed.b, std::min(strength, 1.0f)};
}
