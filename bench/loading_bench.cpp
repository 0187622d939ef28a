// The longest frame while a large scene is loaded under a running one.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/engine.h"
#include "engine/resources/preparation.h"
#include "engine/resources/scenes.h"

namespace {

void Loading(benchmark::State& state) {
  using Clock = std::chrono::steady_clock;
  using Milliseconds = std::chrono::duration<double, std::milli>;
  constexpr Milliseconds kFrame(1000.0 / 30);
  for (auto _ : state) {
    Engine::Begin({.scene = "workshop", .headless = true});
    for (int i = 0; i < 30; ++i) Engine::Frame(1 / 30.0f);
    Preparation::SetPatient(false);  // as with a window: the frames don't wait
    SceneLoad gallery = Scenes::LoadLater("gallery");
    Milliseconds longest(0);
    for (int after = 0; after < 5; after += gallery.done()) {
      auto began = Clock::now();
      Engine::Frame(1 / 30.0f);
      longest = std::max<Milliseconds>(longest, Clock::now() - began);
      std::this_thread::sleep_until(began + kFrame);
    }
    state.counters["load_longest_frame_ms"] = longest.count();
    Engine::End();
  }
}
BENCHMARK(Loading)->Iterations(1);

}  // namespace
