/*
 * Leaves marks behind a moving object and paints a ribbon through them. Late first drops the marks
 * that are too old, then adds one if the object has gone far enough; Draw gives each mark width
 * and colour by its age.
 */
#include "engine/graphics/trail_renderer.h"

#include <algorithm>

#include "engine/object/object.h"
#include "engine/time/time.h"

namespace {
constexpr float kSpacing = 0.05f;  // units between two marks
}

void TrailRenderer::Enabled() {
  Renderer::Enabled();
  Clear();
}

void TrailRenderer::Clear() {
  trace_.clear();
  faded_ = 0;
}

void TrailRenderer::Fade() {
  auto seen = std::ranges::find_if(
      trace_, [this](const Mark& mark) { return mark.time + seconds >= Time::now(); });
  if (seen == trace_.end()) return Clear();
  // mark[1] exists even for the last one dropped, since seen is itself a mark.
  for (auto mark = trace_.begin(); mark != seen; ++mark)
    faded_ += glm::distance(vec2(mark->position), vec2(mark[1].position));
  trace_.erase(trace_.begin(), seen);
}

void TrailRenderer::Late() {
  const vec3& here = transform().position();
  // Asked before Fade, which may drop the marks that prove it. An object that never moved has one
  // mark at most and is kept.
  bool had_moved = trace_.size() > 1;
  Fade();
  if (trace_.empty() || glm::distance(trace_.back().position, here) > kSpacing)
    trace_.push_back({here, Time::now()});
  if (removesItself && had_moved && trace_.size() == 1) Destroy(&object());
}

Bounds TrailRenderer::bounds() const {
  Bounds bounds{transform().position(), transform().position()};
  for (const Mark& mark : trace_) bounds.Include(mark.position);
  float width = std::max(startWidth, endWidth);
  return {bounds.min - width, bounds.max + width};
}

void TrailRenderer::Draw(Batch& batch) {
  ribbon_.clear();
  auto add = [this](const vec3& position, float age) {
    ribbon_.push_back({position, Lerp(startWidth, endWidth, age), Lerp(startColor, endColor, age)});
  };
  for (const Mark& mark : trace_)
    add(mark.position, static_cast<float>(Time::now() - mark.time) / seconds);
  // The ribbon ends at the object itself, which may be up to kSpacing past the newest mark.
  add(transform().position(), 0);
  DrawRibbon(batch, ribbon_, sprite.get(), tiles, faded_);
}

COMPONENTS(TrailRenderer);
