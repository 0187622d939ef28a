/*
 * Draws what opens on the water where something touches it. Open writes a ring into a fixed round
 * of slots, Frame ages them all, and bounds and Draw pass over those whose pairs are done. A ring
 * keeps just its x: its height is asked of the water anew each time, so without a Water2D nothing
 * shows.
 */
#include "game/environment/water_rings.h"

#include "engine/graphics/batch.h"
#include "engine/time/time.h"
#include "game/environment/water.h"

COMPONENTS(WaterRings);

namespace {

constexpr int kPairs = 3;             // of brackets, one after the other
constexpr float kLater = 5 / 30.0f;   // seconds until the next pair
constexpr float kOpens = 24 / 30.0f;  // seconds that each takes
constexpr float kNarrow = 0.15f;      // units from the middle, at first
constexpr float kWide = 1.2f;         // and at last
constexpr float kHigh = 0.5f;         // of their height: they lie flat

}  // namespace

void WaterRings::Create() { water_ = object().GetAbove<Water2D>(); }

void WaterRings::Open(float x, float size) {
  rings_[next_] = {x, size, 0};
  // Goes round 24 slots: a 25th ring cuts off the first if that still shows.
  next_ = (next_ + 1) % rings_.size();
}

void WaterRings::Frame() {
  for (Ring& ring : rings_) ring.age += Time::delta();
}

Bounds WaterRings::bounds() const {
  Bounds all = Bounds::Empty();
  if (!water_) return all;
  for (const Ring& ring : rings_) {
    if (ring.age > kOpens + (kPairs - 1) * kLater) continue;
    float reach = (kWide + 1) * ring.size, high = water_->SurfaceAt(ring.x);
    all.Include({ring.x - reach, high - reach});
    all.Include({ring.x + reach, high + reach});
  }
  return all;
}

void WaterRings::Draw(Batch& batch) {
  if (!sprite || !water_) return;
  for (const Ring& ring : rings_)
    for (int pair = 0; pair < kPairs; ++pair) {
      float way = (ring.age - static_cast<float>(pair) * kLater) / kOpens;
      if (way <= 0 || way >= 1) continue;
      // Fast at first, then slower: at half its time a pair is 0.75 of the way out, 0.94 units for
      // size 1.
      float half = Lerp(kNarrow, kWide, 1 - (1 - way) * (1 - way)) * ring.size;
      vec2 size = sprite->size() * ring.size * vec2(0.6f + 0.4f * way, kHigh) * 0.5f;
      Color faded = color;
      faded.a *= (1 - way) * (1 - 0.25f * static_cast<float>(pair));
      for (float side : {-1.0f, 1.0f}) {
        float x = ring.x + side * half;
        batch.Quad(sprite.get(), {x, water_->SurfaceAt(x), 0}, {-side * size.x, 0}, {0, size.y},
                   faded);
      }
    }
}
