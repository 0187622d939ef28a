// What a frame of the finished picture costs: the gallery at 1280 x 720, as the figure walks
// through it. Headless frames do all but fill the pixels; how often each is painted is counted.
#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/graphics/screen.h"
#include "game/play/hud.h"

namespace {

constexpr int kFrameRate = 30;

void Play(int seconds) {
  for (int i = 0; i < seconds * kFrameRate; ++i) Engine::Frame(1.0f / kFrameRate);
}

// What a whole picture takes a machine without a graphics card: the fastest of many, for others
// work on it, too.
double PictureMilliseconds() {
  double fastest = INFINITY;
  for (int i = 0; i < 60; ++i) {
    auto began = std::chrono::steady_clock::now();
    Screen::SavePicture("");
    Engine::Frame(1.0f / kFrameRate);
    std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - began;
    fastest = std::min(fastest, taken.count());
  }
  return fastest;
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
    state.counters["gallery_layers"] = Screen::layers();
    Hud::ToggleQuality();
    Play(1);
    state.counters["gallery_layers_low"] = Screen::layers();
    state.counters["low_picture_ms"] = PictureMilliseconds();
    Engine::End();
  }
}
BENCHMARK(Gallery)->Iterations(1);

}  // namespace
