// What the brushes cost: the heaviest picture on a walk over all kinds of ground.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "engine/engine.h"
#include "engine/graphics/screen.h"

namespace {

void Grounds(benchmark::State& state) {
  constexpr int kFrameRate = 30, kWalk = 75;  // seconds
  for (auto _ : state) {
    Engine::Begin({.scene = "grounds", .headless = true});
    double layers = 0, draw_calls = 0;
    for (int frame = 0; frame < kWalk * kFrameRate; ++frame) {
      Engine::Frame(1.0f / kFrameRate);
      layers = std::max<double>(layers, Screen::layers());
      draw_calls = std::max<double>(draw_calls, Screen::draw_calls());
    }
    state.counters["grounds_layers"] = layers;
    state.counters["grounds_draw_calls"] = draw_calls;
    Engine::End();
  }
}
BENCHMARK(Grounds)->Iterations(1);

}  // namespace
