#include "engine/graphics/light.h"

#include "engine/graphics/batch.h"
#include "engine/graphics/enabled.h"
#include "engine/object/object.h"
#include "engine/resources/limits.h"
#include "engine/time/time.h"

namespace {
constexpr size_t kShining = 16;       // the places beyond these are for lamps that go out
constexpr float kFadeSeconds = 0.4f;  // that a lamp takes to go out, when others matter more
}  // namespace

void Light::Enabled() { AllEnabled<Light>().push_back(this); }
void Light::Disabled() { std::erase(AllEnabled<Light>(), this); }

// How bright it is, where it is seen, and how much of the view it reaches.
float Light::EffectOn(const Bounds& seen) const {
  vec2 place = transform().position();
  vec2 overlap = min(seen.max, place + range) - max(seen.min, place - range);
  if (overlap.x <= 0 || overlap.y <= 0) return 0;
  float far = glm::distance(place, glm::clamp(place, seen.min, seen.max)) / range;
  float brightness = std::abs(intensity) * (color.r + color.g + color.b);
  return std::max(1 - far * far, 0.0f) * brightness * overlap.x * overlap.y;
}

// Lights that reach everywhere join the ambient colour. Of the others, those with the greatest
// effect shine, and the rest fades out.
void Light::Shine(Batch& batch, const Bounds& seen) {
  Batch::View& view = batch.view();
  struct Lamp {
    float effect;
    size_t place;  // among equal ones
    Light* light;
  };
  static std::vector<Lamp> lamps;
  lamps.clear();
  view.ambient = {ambient.r, ambient.g, ambient.b};
  for (Light* light : AllEnabled<Light>()) {
    vec3 color = vec3(light->color.r, light->color.g, light->color.b) * light->intensity;
    if (light->range <= 0) view.ambient += color;
    else if (float effect = light->EffectOn(seen); effect > 0)
      lamps.push_back({effect, lamps.size(), light});
    else light->chosen_ = false, light->shown_ = 1;
  }
  std::sort(lamps.begin(), lamps.end(), [](const Lamp& a, const Lamp& b) {
    return a.effect != b.effect ? a.effect > b.effect : a.place < b.place;
  });
  for (size_t i = 0; i < lamps.size(); ++i) {
    Light& light = *lamps[i].light;
    // One that was never seen to shine has nothing to fade.
    if (i >= kShining && !light.chosen_) light.shown_ = 0;
    if (i < kShining) light.chosen_ = true;
    light.shown_ =
        MoveTowards(light.shown_, i < kShining ? 1 : 0, Time::real_delta() / kFadeSeconds);
    if (light.shown_ == 0 || view.lamps == Batch::kMostLamps) continue;
    vec3 color = vec3(light.color.r, light.color.g, light.color.b);
    view.lamp[view.lamps++] = {light.transform().position(), light.range,
                               color * light.intensity * light.shown_};
  }
}

COMPONENTS(Light);
const Limits<Light> limits{{"range", 0, 20000}};
