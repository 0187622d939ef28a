#include "engine/graphics/light.h"

#include "engine/graphics/enabled.h"
#include "engine/object/object.h"

void Light::Enabled() { AllEnabled<Light>().push_back(this); }
void Light::Disabled() { std::erase(AllEnabled<Light>(), this); }

// Lights that reach everywhere join the ambient colour; of the others, the first that can be seen
// count.
void Light::Shine(Batch::View& view, const Bounds& seen) {
  view.ambient = {ambient.r, ambient.g, ambient.b};
  for (const Light* light : AllEnabled<Light>()) {
    vec3 color = vec3(light->color.r, light->color.g, light->color.b) * light->intensity;
    vec2 place = light->transform().position();
    if (light->range <= 0) view.ambient += color;
    else if (view.lamps < Batch::kMostLamps && color != vec3(0) &&
             seen.Overlaps({place - light->range, place + light->range}))
      view.lamp[view.lamps++] = {place, light->range, color};
  }
}

COMPONENTS(Light);
