/*
 * Keeps a list of enabled effects per class and picks from each the one that Present hands on. A
 * Look points at the components themselves, so it holds only as long as they live. Film instead is
 * drawn as a sprite, into a batch.
 */
#include "engine/graphics/effects.h"

#include "engine/graphics/axes.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/enabled.h"
#include "engine/object/object.h"

namespace {

template <class Effect>
const Effect* Working() {
  const std::vector<Effect*>& enabled = AllEnabled<Effect>();
  for (size_t i = enabled.size(); i-- > 0;) {
    Ref<Camera> camera = enabled[i]->object().template Get<Camera>();
    if (!camera || camera->active()) return enabled[i];
  }
  return nullptr;
}

}  // namespace

effects::Look effects::Present() {
  const Gamma* gamma = Working<Gamma>();
  // A Gamma with gamma 1 and brightness 0 alters nothing, so it counts as none; an older one in
  // the list isn't asked in its stead.
  bool changes = gamma && (gamma->gamma != 1 || gamma->brightness != 0);
  return {changes ? gamma : nullptr, Working<ColorCurves>(), Working<FilmNoise>()};
}

void Film::Draw(Batch& batch) {
  if (!sprite) return;
  Axes axes(transform().pose());
  vec2 half = sprite->size() * 0.5f;
  batch.Lay(*sprite, axes.At(sprite->bounds().center()), axes.x * half.x, axes.y * half.y,
            color * materialColor);
}

void Gamma::Enabled() { AllEnabled<Gamma>().push_back(this); }
void Gamma::Disabled() { std::erase(AllEnabled<Gamma>(), this); }
void ColorCurves::Enabled() { AllEnabled<ColorCurves>().push_back(this); }
void ColorCurves::Disabled() { std::erase(AllEnabled<ColorCurves>(), this); }
void FilmNoise::Enabled() { AllEnabled<FilmNoise>().push_back(this); }
void FilmNoise::Disabled() { std::erase(AllEnabled<FilmNoise>(), this); }

COMPONENTS(Gamma, ColorCurves, FilmNoise, Film);
