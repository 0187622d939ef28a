// What a broad river costs while twenty marks float on it, all of it in sight.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/object/play.h"
#include "engine/physics/physics.h"
#include "engine/resources/project.h"
#include "engine/resources/template.h"
#include "game/environment/water.h"

namespace {

// Lays a river 100 units wide before a camera, puts twenty marks just above its surface and lets
// 300 frames pass before it measures. The setup runs outside the timed loop, so only frames of the
// settled river count.
constexpr float kFrame = 1 / 30.0f;
constexpr int kMarks = 20, kUntilCalm = 300;  // frames
constexpr float kWidth = 100, kHeight = 8;

void WaterFrame(benchmark::State& state) {
  Resources::SetRoot("content");
  Project::Open();
  Physics::Open();
  Camera& camera = MakeObject("camera")->Add<Camera>();
  camera.main = true;
  camera.size = 30;
  Ref<Object> water = InstantiateInactive(Load<Template>("water"));
  water->Get<Water2D>()->width = kWidth;
  water->Get<Water2D>()->height = kHeight;
  // Switched on only now, so that whatever the water does when it becomes active finds its final
  // width and height.
  water->SetActive(true);
  for (int i = 0; i < kMarks; ++i) {
    // The middles of twenty equal strips: x runs from -47.5 to 47.5 in steps of 5.
    float x = kWidth * ((static_cast<float>(i) + 0.5f) / kMarks - 0.5f);
    Instantiate(Load<Template>("water/marks/dash"), vec3(x, kHeight / 2 + 0.5f, 0));
  }
  for (int i = 0; i < kUntilCalm; ++i) Engine::Frame(kFrame);
  long before = Allocations();
  int frames = 0;
  for (auto _ : state) {
    Engine::Frame(kFrame);
    ++frames;
  }
  state.counters["water_frame_allocations"] = static_cast<double>(Allocations() - before) / frames;
  // Inverted, the rate becomes milliseconds per frame: 500 frames in 2 s give 2 / 0.5 = 4.
  state.counters["water_frame_ms"] =
      benchmark::Counter(frames * 1e-3, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
  Play::LeaveScene();
}
BENCHMARK(WaterFrame);

}  // namespace
