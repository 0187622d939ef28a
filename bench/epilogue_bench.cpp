// What the way home costs: its heaviest picture, its slowest second, and what is allocated in one.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/graphics/screen.h"

namespace {

// Runs the scene for 240 seconds of game time and looks at each second by itself. Four maxima are
// kept, and they may come from different seconds.
constexpr int kLasts = 240, kSecond = 30;  // seconds; frames

void Epilogue(benchmark::State& state) {
  using Clock = std::chrono::steady_clock;
  for (auto _ : state) {
    double layers = 0, draw_calls = 0, slowest = 0, allocations = 0;
    Engine::Begin({.scene = "epilogue", .headless = true});
    for (int second = 0; second < kLasts; ++second) {
      long before = Allocations();
      Clock::time_point began = Clock::now();
      for (int i = 0; i < kSecond; ++i) Engine::Frame(1.0f / kSecond);
      std::chrono::duration<double, std::milli> taken = Clock::now() - began;
      // These seconds are played but not judged, so 238 of the 240 count.
      if (second < 2) continue;  // pictures come
      slowest = std::max(slowest, taken.count() / kSecond);
      // The total of a whole second, while the time above is a mean per frame.
      allocations = std::max(allocations, static_cast<double>(Allocations() - before));
      // Read after a second's last frame, so the pictures between are not looked at.
      layers = std::max<double>(layers, Screen::layers());
      draw_calls = std::max<double>(draw_calls, Screen::draw_calls());
    }
    Engine::End();
    state.counters["epilogue_layers"] = layers;
    state.counters["epilogue_draw_calls"] = draw_calls;
    state.counters["epilogue_frame_ms"] = slowest;
    state.counters["epilogue_allocations"] = allocations;
  }
}
BENCHMARK(Epilogue)->Iterations(1);

}  // namespace
