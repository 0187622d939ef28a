// What machines cost: all of them at work together, each at rest, and the last fight in full swing.
#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/allocations.h"
#include "bench/stage.h"
#include "engine/engine.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/monster_spawner.h"

namespace {

constexpr int kFrames = 900, kSettles = 90;
constexpr float kTick = 1 / 30.0f, kApart = 40;
constexpr const char* kMachines[] = {
    "lever",  "lever_platform", "trap",      "press_walls",     "span",        "turret",      "gun",
    "censor", "trumpets",       "dispenser", "loading_station", "teleporters", "paper_figure"};

struct Cost {
  double ms, allocations;  // of a frame
};

// Once all has come to rest.
Cost Measure() {
  for (int i = 0; i < kSettles; ++i) Engine::Frame(kTick);
  long before = Allocations();
  auto began = std::chrono::steady_clock::now();
  for (int i = 0; i < kFrames; ++i) Engine::Frame(kTick);
  std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - began;
  return {taken.count() / kFrames, static_cast<double>(Allocations() - before) / kFrames};
}

void Machines(benchmark::State& state) {
  for (auto _ : state) {
    MakeStage();
    double empty = Measure().ms;
    float x = -600;
    for (const char* machine : kMachines)
      Instantiate(Load<Template>(std::string("machines/") + machine), {x += kApart, 0, 0});
    Cost idle = Measure();
    state.counters["machines_idle_ms"] = idle.ms - empty;
    state.counters["machines_idle_allocations"] = idle.allocations;
    for (const char* show : {"show/movers", "show/shooters", "show/dealers"})
      Instantiate(Load<Template>(show), {x += 2 * kApart, 0, 0});
    state.counters["machines_frame_ms"] = Measure().ms - empty;
    Play::LeaveScene();
  }
}
BENCHMARK(Machines)->Iterations(1);

// All of a frame, where the fight takes place. He stands in his niche, and everything comes for
// him.
void Fight(benchmark::State& state) {
  for (auto _ : state) {
    World::startSegment = "maw";
    Engine::Begin({.scene = "chapter3", .headless = true});
    for (int i = 0; i < kSettles; ++i) Engine::Frame(kTick);
    Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
    for (int phase : {0, 2, 3}) fight->SetPhase(phase);
    World::hero->transform().SetPosition(fight->transform().position() + vec3(8, 0, 0));
    fight->object().GetBelow<SpawnMonstersBossFight>()->OnTriggerEvent();
    state.counters["fight_frame_ms"] = Measure().ms;
    Engine::End();
  }
}
BENCHMARK(Fight)->Iterations(1);

}  // namespace
