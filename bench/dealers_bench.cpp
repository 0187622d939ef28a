// What letter machines and teleporters cost: four of each, at rest and at work.
#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/object/play.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/resources/project.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/machines/display.h"
#include "game/machines/use_machine.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"

namespace {

// Measures the same stage three times: empty, with machines at rest, and with letters queued in
// the dispensers. The empty stage's time is taken off the other two, which leaves what the
// machines add. Each measurement goes on from the state that the one before left, so their order
// matters.
constexpr int kMachines = 4, kFrames = 600;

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
  // This layer belongs to the mask set above, which is how the floor counts as static ground.
  ground->SetLayer(World::ground);
  ground->transform().SetPosition(vec2(0, -1));
  ground->Add<BoxCollider>().SetSize({2000, 2});
}

std::vector<Ref<UseMachine>> MakeMachines() {
  std::vector<Ref<UseMachine>> machines;
  for (int i = 0; i < kMachines; ++i) {
    // Dispensers stand at 0, 60, 120 and 180, the teleporters halfway between at 30, 90, 150 and
    // 210.
    float x = 60 * static_cast<float>(i);
    machines.push_back(
        Instantiate(Load<Template>("machines/dispenser"), {x, 0, 0})->Get<UseMachine>());
    machines.back()->allowedWords = "split-tile";
    // Not kept: only the dispensers are fed later.
    Instantiate(Load<Template>("machines/teleporters"), {x + 30, 0, 0});
  }
  return machines;
}

// Milliseconds of a frame.
double Measure(long& allocations) {
  // The parameter is overwritten with the total of all 600 frames, not with a mean.
  long before = Allocations();
  auto began = std::chrono::steady_clock::now();
  for (int i = 0; i < kFrames; ++i) Engine::Frame(1 / 30.0f);
  std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - began;
  allocations = Allocations() - before;
  return taken.count() / kFrames;
}

void Dealers(benchmark::State& state) {
  for (auto _ : state) {
    MakeStage();
    long allocations = 0;
    // A run whose figures are dropped; it only lets the stage settle. The one after the machines
    // are made does the same for them.
    Measure(allocations);
    double empty = Measure(allocations);
    std::vector<Ref<UseMachine>> machines = MakeMachines();
    Measure(allocations);
    double idle = Measure(allocations);
    state.counters["dealers_idle_ms"] = idle - empty;
    // Has to be read before the next measurement overwrites it. Unlike the time, it includes what
    // the stage itself allocates.
    state.counters["dealers_idle_allocations"] = static_cast<double>(allocations) / kFrames;
    // Every dispenser gets the same ten letters, two rounds of five.
    for (const Ref<UseMachine>& machine : machines)
      for (char letter : {'s', 'p', 'l', 'i', 't', 's', 'p', 'l', 'i', 't'})
        machine->object().GetBelow<Display>()->AddLetterToQueue(letter);
    // Nothing settles first this time, so the work counts from the first letter on.
    state.counters["dealers_frame_ms"] = Measure(allocations) - empty;
    Play::LeaveScene();
  }
}
BENCHMARK(Dealers)->Iterations(1);

}  // namespace
