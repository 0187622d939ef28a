// What all that moves and crushes costs: the whole stage of it at work, and each machine at rest.
#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/object/play.h"
#include "engine/physics/physics.h"
#include "engine/resources/project.h"
#include "engine/resources/template.h"

namespace {

// Measures an empty world, then one with five resting machines, then the same with the show added.
// Nothing is removed in between, so the last figure holds the resting machines as well as the
// moving ones. The empty world's time is taken off both.
constexpr int kFrames = 900;
constexpr const char* kAtRest[] = {"machines/lever", "machines/lever_platform", "machines/trap",
                                   "machines/press_walls", "machines/span"};

void MakeStage() {
  Resources::SetRoot("content");
  Project::Open();
  Physics::Open();
  Instantiate(Load<Template>("world"));
}

// Milliseconds of a frame, once all has come to rest.
double Measure(long& allocations) {
  // Two seconds of game time pass uncounted after each change to the stage.
  for (int i = 0; i < 60; ++i) Engine::Frame(1 / 30.0f);
  long before = Allocations();
  auto began = std::chrono::steady_clock::now();
  for (int i = 0; i < kFrames; ++i) Engine::Frame(1 / 30.0f);
  std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - began;
  // The total of all 900 frames; the caller divides.
  allocations = Allocations() - before;
  return taken.count() / kFrames;
}

void Movers(benchmark::State& state) {
  for (auto _ : state) {
    MakeStage();
    long allocations = 0;
    double empty = Measure(allocations);
    float x = -400;
    // x grows before it is used, so the machines stand at -360, -320 and so on to -200.
    for (const char* machine : kAtRest) Instantiate(Load<Template>(machine), {x += 40, 0, 0});
    state.counters["movers_idle_ms"] = Measure(allocations) - empty;
    // Still the count of the resting machines; the next measurement overwrites it.
    state.counters["movers_idle_allocations"] = static_cast<double>(allocations) / kFrames;
    Instantiate(Load<Template>("show/movers"));
    state.counters["movers_frame_ms"] = Measure(allocations) - empty;
    Play::LeaveScene();
  }
}
BENCHMARK(Movers)->Iterations(1);

}  // namespace
