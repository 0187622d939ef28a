// What pictures cost a machine without a graphics card: the usual and the dearest one of a segment
// at low quality, in milliseconds of one processor's work, while its walkthrough plays it. At 30 a
// second, four processors have 130.
//   LP_NUM_THREADS=1 bench/run Picture/ridge
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "engine/engine.h"
#include "engine/graphics/screen.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/walkthrough/ways.h"

namespace {

constexpr int kBetween = 150;  // frames from one look to the next
constexpr int kLook = 4;       // pictures; the first ones fetch what they show

void Picture(benchmark::State& state, const Way& way) {
  for (auto _ : state) {
    std::vector<double> costs;
    int frames = 0;
    World::startSegment = way.segment;
    Engine::Begin({.scene = way.chapter, .headless = true});
    if (Hud::GetQualityMode() != Hud::LOW) Hud::ToggleQuality();
    Walkthrough(Walkthrough::Keys, [&] {
      int look = ++frames % kBetween;
      if (look >= kLook) return Walkthrough::Tick();
      Screen::SavePicture("");
      std::clock_t began = std::clock();
      bool goes_on = Walkthrough::Tick();
      double cost = 1000.0 * static_cast<double>(std::clock() - began) / CLOCKS_PER_SEC;
      if (look == 0) costs.push_back(cost);
      else if (!costs.empty()) costs.back() = std::min(costs.back(), cost);
      return goes_on;
    }).Play(way.file);
    Engine::End();
    if (costs.empty()) continue;
    std::sort(costs.begin(), costs.end());
    state.counters[way.name + "_low_picture_ms"] = costs[costs.size() / 2];
    state.counters[way.name + "_dearest_low_picture_ms"] = costs.back();
  }
}

const bool registered = [] {
  for (const Way& way : Way::All())
    if (way.name == way.segment)
      benchmark::RegisterBenchmark(("Picture/" + way.name).c_str(), Picture, way)->Iterations(1);
  return true;
}();

}  // namespace
