// What a frame of the finished picture costs: the gallery at 1280 x 720, as the figure walks
// through it. Headless frames do all but fill the pixels.
#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/allocations.h"
#include "engine/engine.h"

namespace {

constexpr int kFrameRate = 30;

void Play(int seconds) {
  for (int i = 0; i < seconds * kFrameRate; ++i) Engine::Frame(1.0f / kFrameRate);
}

void Gallery(benchmark::State& state) {
  constexpr int kWalk = 32, kRest = 5;  // seconds of each
  for (auto _ : state) {
    Engine::Begin({.scene = "gallery", .headless = true});
    Play(1);
    auto began = std::chrono::steady_clock::now();
    Play(kWalk);
    std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - began;
    state.counters["gallery_frame_ms"] = taken.count() / (kWalk * kFrameRate);
    Play(kRest);
    long before = Allocations();
    Play(kRest);
    state.counters["gallery_frame_allocations"] =
        static_cast<double>(Allocations() - before) / (kRest * kFrameRate);
    Engine::End();
  }
}
BENCHMARK(Gallery)->Iterations(1);

}  // namespace
