// What the hero costs: a frame of him while he runs, and what he asks for while he stands; and how
// soon he answers.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "bench/allocations.h"
#include "bench/stage.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/time/time.h"
#include "game/hero/hero_controller.h"
#include "game/input/my_input.h"

namespace {

// The quickest of many frames in microseconds, in a room with a letter and a wall.
double TimeFrame(bool hero) {
  MakeStage();
  Instantiate(World::LetterPrefab("n"), vec3(-4, 0.8f, 0));
  Input::Open("", true);
  MakeObject("player")->Add<MyInput>();
  if (hero) Instantiate(Load<Template>("hero"));

  for (int i = 0; i < 100; ++i) Engine::Frame(Time::kStep);
  Input::Play("0 key D down");
  double quickest = 1e9;
  for (int i = 0; i < 500; ++i) {
    auto start = std::chrono::steady_clock::now();
    Engine::Frame(Time::kStep);
    std::chrono::duration<double, std::micro> taken = std::chrono::steady_clock::now() - start;
    quickest = std::min(quickest, taken.count());
  }
  Input::Play("0 key D up");
  return quickest;
}

// What is asked for in two seconds in which nobody touches anything.
long IdleAllocations() {
  for (int i = 0; i < 100; ++i) Engine::Frame(Time::kStep);
  long before = Allocations();
  for (int i = 0; i < 100; ++i) Engine::Frame(Time::kStep);
  return Allocations() - before;
}

// Steps of the physics after the frame in which a key goes down, until he moves.
int AnswerSteps() {
  const Transform& hero = World::myHeroController->transform();
  float x = hero.position().x;
  Input::Play("0 key A down");
  Engine::Frame(Time::kStep);
  int steps = 0;
  while (hero.position().x >= x && steps < 100) {
    Engine::Frame(Time::kStep);
    ++steps;
  }
  Input::Play("0 key A up");
  return steps;
}

void HeroFrames(benchmark::State& state) {
  for (auto _ : state) {
    double without = TimeFrame(false);
    long others = IdleAllocations();
    Play::LeaveScene();
    double with = TimeFrame(true);
    state.counters["hero_frame_us"] = with - without;
    state.counters["hero_idle_allocations"] = static_cast<double>(IdleAllocations() - others);
    state.counters["hero_answer_steps"] = AnswerSteps();
    Play::LeaveScene();
  }
}
BENCHMARK(HeroFrames)->Iterations(1);

}  // namespace
