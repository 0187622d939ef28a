// What a page of the menu costs while nobody touches it.
#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "game/foundation/developer_cfg.h"

namespace {

// Starts at the title, goes to a page of the settings by key, and then measures five seconds
// without input. Each key is followed by a second of frames, so that the page it opens can come up
// before the next key.
constexpr int kFrameRate = 30, kRest = 5;  // seconds

void Play(int seconds) {
  for (int i = 0; i < seconds * kFrameRate; ++i) Engine::Frame(1.0f / kFrameRate);
}

void MenuPage(benchmark::State& state) {
  for (auto _ : state) {
    // Set before the engine begins, so that the scene starts with it.
    DeveloperCfg::mobile = false;
    Engine::Begin({.scene = "title", .headless = true});
    Play(6);
    for (const char* key :
         {"Return", "Return", "S", "Return"}) {  // past the title, to the settings
      Input::Play(std::string("0 key ") + key + " tap");
      Play(1);
    }
    long before = Allocations();
    auto began = std::chrono::steady_clock::now();
    Play(kRest);
    std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - began;
    // Both figures are means over 5 * 30 = 150 frames.
    state.counters["menu_frame_ms"] = taken.count() / (kRest * kFrameRate);
    state.counters["menu_frame_allocations"] =
        static_cast<double>(Allocations() - before) / (kRest * kFrameRate);
    Engine::End();
  }
}
BENCHMARK(MenuPage)->Iterations(1);

}  // namespace
