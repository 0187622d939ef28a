// What burns in a doom. It breathes like coals, and goes out before it hurts.
#include <cmath>
#include <numbers>

#include "engine/graphics/light.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"

namespace {

constexpr float kAsh = 0.22f;             // of its colours are left when it is cold
constexpr float kSwell = 0.04f;           // of a coal
constexpr float kBreaths[] = {3, 2.33f};  // seconds: two coals never breathe together
constexpr float kFlicker = 0.12f;         // of its light
constexpr float kSlow = 0.67f;            // seconds: both waves together never come again
constexpr float kQuick = 0.41f;           // seconds
constexpr float kSparks = 0.5f;           // it has to be so hot for them

class Furnace : public Component {
 public:
  float heat = 1;  // 0: it is out
  std::vector<Ref<SpriteRenderer>> embers;
  std::vector<Ref<Transform>> coals;
  Ref<SpriteRenderer> glow;
  Ref<Light> light;
  Ref<ParticleSystem> sparks;
  Ref<AudioSource> crackle;

  void Start() override {
    if (light) full_light_ = light->intensity, full_range_ = light->range;
    if (crackle) full_crackle_ = crackle->volume;
  }

  void Late() override {
    float flame = heat * (1 - kFlicker * (1 + Wave(kSlow) * Wave(kQuick)) / 2);
    float shade = kAsh + (1 - kAsh) * std::min(flame, 1.0f);
    for (const Ref<SpriteRenderer>& ember : embers) ember->materialColor = {shade, shade, shade, 1};
    for (size_t i = 0; i < coals.size(); ++i)
      coals[i]->SetLocalScale(vec2(1 + kSwell * heat * Wave(kBreaths[i % std::size(kBreaths)])));
    if (glow) glow->materialColor.a = flame;
    if (light) {
      const float size = std::abs(transform().scale().y);  // it may have shrunk to nothing
      light->SetEnabled(size > 0);
      light->intensity = full_light_ * flame;
      light->range = full_range_ * size;
    }
    if (sparks) sparks->emission = heat > kSparks;
    if (crackle) crackle->volume = full_crackle_ * std::min(heat, 1.0f);
  }

 private:
  static float Wave(float seconds) {
    return static_cast<float>(std::sin(Time::now() * 2 * std::numbers::pi / seconds));
  }

  float full_light_ = 0, full_range_ = 0, full_crackle_ = 0;

  BOOST_DESCRIBE_CLASS(Furnace, (Component), (heat, embers, coals, glow, light, sparks, crackle),
                       (), ())
};

COMPONENTS(Furnace);

}  // namespace
