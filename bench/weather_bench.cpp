// What weather adds to a picture that is full of it: layers of paint, time, and nothing on the
// heap.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/object/play.h"
#include "engine/resources/template.h"

namespace {

constexpr float kFrame = 1 / 30.0f;
constexpr int kUntilFull = 300;  // frames

// So large that it fills a picture of 20 units by 35.
void Weather(benchmark::State& state, const std::string& name, vec2 place, float size) {
  Engine::Begin({.scene = "workshop", .headless = true});
  Play::LeaveScene();
  Camera& camera = MakeObject("camera")->Add<Camera>();
  camera.main = true;
  camera.size = 10;
  Engine::Frame(kFrame);
  float before = Screen::layers();
  Instantiate(Load<Template>("weather/" + name), vec3(place, 0))
      ->transform()
      .SetLocalScale(vec2(size));
  for (int i = 0; i < kUntilFull; ++i) Engine::Frame(kFrame);
  float most = 0;
  int frames = 0;
  long allocations = Allocations();
  for (auto _ : state) {
    Engine::Frame(kFrame);
    most = std::max(most, Screen::layers());
    ++frames;
  }
  state.counters[name + "_layers"] = most - before;
  state.counters[name + "_frame_allocations"] =
      static_cast<double>(Allocations() - allocations) / frames;
  state.counters[name + "_frame_ms"] =
      benchmark::Counter(frames * 1e-3, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
  Engine::End();
}
BENCHMARK_CAPTURE(Weather, Rain, "rain", vec2(0), 1);
BENCHMARK_CAPTURE(Weather, Fire, "fire", vec2(0, -10), 6);
BENCHMARK_CAPTURE(Weather, Gas, "gas", vec2(0, -10), 3);

}  // namespace
