// What looks and shoots: turrets, guns, eyes and trumpets, while nobody comes by and under fire.
#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/object/play.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/resources/project.h"
#include "engine/resources/template.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"

namespace {

// Measures one stage as it fills: empty, then with two of each of five machines, then with paper
// figures beside the turrets. The time of the empty stage is taken off both later times, so the
// last one still contains what the machines cost at rest.
constexpr int kFrames = 600;
constexpr float kApart = 40;

void MakeStage() {
  Resources::SetRoot("content");
  Project::Open();
  Physics::Open();
  Ref<Object> world = MakeObject("World");
  world->SetTag("world");
  for (int i = 0; i < 2; ++i) world->Add<AudioSource>();
  world->Add<World>().spawnParent = &world->transform();
  World::staticGroundLayer = Layers::Only(World::ground) | Layers::Only(World::letter);
  world->Add<WordCraft>();
  Ref<Object> ground = MakeObject("ground");
  ground->SetLayer(World::ground);
  ground->transform().SetPosition(vec2(0, -1));
  ground->Add<BoxCollider>().SetSize({2000, 2});
}

void Make(const char* name, float x) {
  // The second copy stands 5 * 40 = 200 further on, behind the whole row of five: turrets at 40
  // and 240, guns at 80 and 280.
  for (int i = 0; i < 2; ++i)
    Instantiate(Load<Template>(name), {x + 5 * kApart * static_cast<float>(i), 0, 0});
}

// Milliseconds of a frame.
double Measure(long& allocations) {
  long before = Allocations();
  auto began = std::chrono::steady_clock::now();
  for (int i = 0; i < kFrames; ++i) Engine::Frame(1 / 30.0f);
  std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - began;
  allocations = Allocations() - before;
  return taken.count() / kFrames;
}

void Shooters(benchmark::State& state) {
  for (auto _ : state) {
    MakeStage();
    long allocations = 0;
    // This result is overwritten by the next call: the round only lets first-time work pass before
    // the one that counts. The same is done once the machines are there.
    Measure(allocations);
    double empty = Measure(allocations);
    float x = 0;
    for (const char* machine : {"turret", "gun", "censor", "trumpets", "loading_station"})
      Make((std::string("machines/") + machine).c_str(), x += kApart);
    Measure(allocations);
    double idle = Measure(allocations);
    state.counters["shooters_idle_ms"] = idle - empty;
    state.counters["shooters_idle_allocations"] = static_cast<double>(allocations) / kFrames;
    // 34 and 46 lie 6 units to either side of the turret at 40, and the second copies at 234 and
    // 246 do the same for the one at 240.
    Make("machines/paper_figure", kApart - 6);
    Make("machines/paper_figure", kApart + 6);
    // No round is thrown away here, so the mean includes the making of whatever the figures set
    // off from their first frame on.
    state.counters["shooters_frame_ms"] = Measure(allocations) - empty;
    Play::LeaveScene();
  }
}
BENCHMARK(Shooters)->Iterations(1);

}  // namespace
