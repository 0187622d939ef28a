// What each segment costs: its heaviest picture and its slowest second while its walkthrough plays
// it, and what is allocated while he only stands there.    bench/run Segment/ridge
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/graphics/screen.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/walkthrough/ways.h"

namespace {

constexpr int kSecond = 30;   // frames
constexpr int kSettles = 30;  // seconds

// In a second, once everything has been there that comes by itself.
double AllocationsWhileHeStands(const Way& way) {
  World::startSegment = way.segment;
  Engine::Begin({.scene = way.chapter, .headless = true});
  for (int i = 0; i < kSettles * kSecond; ++i) Walkthrough::Tick();
  long before = Allocations();
  for (int i = 0; i < kSettles * kSecond; ++i) Walkthrough::Tick();
  double each = static_cast<double>(Allocations() - before) / kSettles;
  Engine::End();
  return each;
}

double Milliseconds(std::clock_t time) { return 1e3 * static_cast<double>(time) / CLOCKS_PER_SEC; }

void Segment(benchmark::State& state, const Way& way) {
  for (auto _ : state) {
    double layers = 0, draw_calls = 0, slowest = 0;
    int frames = 0;
    std::clock_t second = 0;  // of the processor's time: the machine is shared
    World::startSegment = way.segment;
    Engine::Begin({.scene = way.chapter, .headless = true});
    Walkthrough(Walkthrough::Keys, [&] {
      layers = std::max<double>(layers, Screen::layers());
      draw_calls = std::max<double>(draw_calls, Screen::draw_calls());
      if (frames++ % kSecond == 0) {
        if (frames > 2 * kSecond) slowest = std::max(slowest, Milliseconds(second) / kSecond);
        second = 0;
      }
      std::clock_t began = std::clock();  // to count layers takes longer than the game itself
      bool goes_on = Walkthrough::Tick();
      second += std::clock() - began;
      return goes_on;
    }).Play(way.file);
    Engine::End();
    state.counters[way.name + "_layers"] = layers;
    state.counters[way.name + "_draw_calls"] = draw_calls;
    state.counters[way.name + "_frame_ms"] = slowest;
    state.counters[way.name + "_idle_allocations"] = AllocationsWhileHeStands(way);
  }
}

const bool registered = [] {
  for (const Way& way : Way::All())
    if (way.name == way.segment)
      benchmark::RegisterBenchmark(("Segment/" + way.name).c_str(), Segment, way)->Iterations(1);
  return true;
}();

}  // namespace
