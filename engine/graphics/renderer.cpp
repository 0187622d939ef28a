/*
 * Keeps one list of all enabled renderers and draws it from back to front. Enabled appends to it,
 * Disabled empties a slot, and Sort sweeps the empty slots, numbers the tree and sorts by key;
 * DrawAll then walks the list for each camera. A renderer's place_ is its index in the list, so
 * whatever moves entries must set it again.
 */
#include "engine/graphics/renderer.h"

#include <algorithm>
#include <bit>

#include "engine/graphics/batch.h"
#include "engine/log.h"
#include "engine/object/play.h"
#include "engine/resources/project.h"

SortingLayer::SortingLayer(std::string_view name) : index_(Project::Get().SortingLayerNamed(name)) {
  if (index_ < 0) Log::Note(Calling::Now(), ": the project has no sorting layer ", name);
}
// A layer without a name of its own looks the default up at each call, so it follows the project.
int SortingLayer::index() const { return index_ >= 0 ? index_ : Default(); }
int SortingLayer::Default() { return std::max(Project::Get().SortingLayerNamed("Default"), 0); }
const std::string& SortingLayer::name() const {
  static const std::string none;
  const auto& names = Project::Get().sorting_layers;
  return names.empty() ? none : names[index()];
}
void Read(SortingLayer& out, const Data& data) {
  if (Project::Get().SortingLayerNamed(data.Text()) < 0)
    return data.Expect("a sorting layer of the project");
  out = SortingLayer(data.Text());
}

namespace {

struct Entry {
  uint64_t key = 0;  // layer, order and depth; what is drawn first has the smallest
  uint32_t tree = 0;
  Renderer* renderer = nullptr;
  bool operator<(const Entry& o) const { return key != o.key ? key < o.key : tree < o.tree; }
};
struct Seen {
  std::vector<Entry> entries;
  // All bits set means that the tree must be numbered again, whatever its arrangement.
  uint64_t arrangement = ~0ull;  // of the tree, when it was last numbered
  bool changed = false;
};
Seen& seen() {
  static Seen* seen = new Seen;
  return *seen;
}

// Reals in the order of their size, as whole numbers.
uint32_t Ranked(float number) {
  auto bits = std::bit_cast<uint32_t>(number + 0.0f);  // no negative zero
  // Negative numbers are inverted, others get the top bit, so that -2, -1, 1 and 2 become
  // 3fffffff, 407fffff, bf800000 and c0000000.
  return bits >> 31 ? ~bits : bits | 1u << 31;
}

uint64_t KeyOf(const Renderer& renderer, uint64_t layer) {
  constexpr int kOrders = 1 << 23;  // to both sides of 0: as many as 24 bits can tell apart
  uint64_t order = std::clamp(renderer.order, -kOrders, kOrders - 1) + kOrders;
  // The layer has the top 8 bits, the order 24 and the depth 32. Order 0 is stored as 800000 and
  // -1 as 7fffff. The depth is negated because a larger z is further back and comes first.
  return layer << 56 | order << 32 | Ranked(-renderer.transform().position().z);
}

}  // namespace

void Renderer::Enabled() {
  if (place_ >= 0) return;
  place_ = static_cast<int>(seen().entries.size());
  seen().entries.push_back({0, 0, this});
  seen().arrangement = ~0ull;
}

void Renderer::Disabled() {
  if (place_ < 0) return;
  // Erasing here would shift the entries under a running DrawAll and make the other places wrong.
  seen().entries[place_].renderer = nullptr;  // swept with the next sorting
  seen().changed = true;
  place_ = -1;
}

void Renderer::Sort() {
  Seen& s = seen();
  // Must come first, as all that follows reaches through the entries' renderers.
  if (s.changed) std::erase_if(s.entries, [](const Entry& entry) { return !entry.renderer; });
  if (s.arrangement != Play::arrangement()) {
    s.arrangement = Play::arrangement();
    s.changed = true;
    // The sweep may have moved entries, and the walk below finds them by their place.
    for (size_t i = 0; i < s.entries.size(); ++i) s.entries[i].renderer->place_ = i;
    uint32_t count = 0;
    for (Object* root : Play::roots())
      object_search::Walk(*root, Include::Active, [&](const Object& object) {
        for (Component* component : object.components())
          if (auto* renderer = As<Renderer>(component); renderer && renderer->place_ >= 0)
            s.entries[renderer->place_].tree = ++count;
        return false;
      });
  }
  int common = SortingLayer::Default();
  // Nobody reports a changed position, order or layer, so all keys are worked out anew, but the
  // list is sorted only if one differs.
  for (Entry& entry : s.entries) {
    int layer = entry.renderer->sortingLayer.index_;
    uint64_t key = KeyOf(*entry.renderer, layer < 0 ? common : layer);
    s.changed |= key != entry.key;
    entry.key = key;
  }
  if (!s.changed) return;
  s.changed = false;
  std::sort(s.entries.begin(), s.entries.end());
  for (size_t i = 0; i < s.entries.size(); ++i) s.entries[i].renderer->place_ = i;
}

void Renderer::DrawAll(Batch& batch, const Bounds& view, Layers layers) {
  // Whoever is drawn may bring others, who wait for the next picture, or take them out of it.
  const std::vector<Entry>& entries = seen().entries;
  // By index, since a renderer enabled while drawing may make the list move in memory.
  for (size_t i = 0, count = entries.size(); i < count; ++i) {
    if (!entries[i].renderer) continue;
    Renderer& renderer = *entries[i].renderer;
    if (!layers.Has(renderer.object().layer())) continue;
    Guarded(renderer, "Draw", [&] {
      if (renderer.shown <= 0 || !view.Overlaps(renderer.bounds())) return;
      batch.Fade(renderer.shown);
      renderer.Draw(batch);
    });
  }
  batch.Fade(1);
}

COMPONENTS(Renderer);
