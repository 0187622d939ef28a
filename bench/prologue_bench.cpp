// What the prologue costs: its heaviest picture, and its slowest second. Somebody walks ahead in
// each segment until something stops him.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "engine/engine.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "game/play/menu.h"

namespace {

// Opens the prologue anew at each of nine segments, plays the same short key script in it and runs
// 15 seconds of frames. The maxima go on through all segments, so each of the three counters holds
// the worst case found anywhere in the prologue.
constexpr int kFrameRate = 30, kSegments = 9, kWalk = 15;  // seconds

void Prologue(benchmark::State& state) {
  for (auto _ : state) {
    double layers = 0, draw_calls = 0, frame = 0;
    for (int segment = 0; segment < kSegments; ++segment) {
      Menu::startSegment = segment;
      Engine::Begin({.scene = "prologue", .headless = true});
      Input::Play("2 key D down\n5 key W tap\n8 key W tap");
      for (int second = 0; second < kWalk; ++second) {
        auto began = std::chrono::steady_clock::now();
        for (int i = 0; i < kFrameRate; ++i) Engine::Frame(1.0f / kFrameRate);
        std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - began;
        // The first second is left out of the time, since it also bears what starting brings, but
        // its layers and draw calls count. Those are read once a second, after its last frame.
        if (second > 0) frame = std::max(frame, taken.count() / kFrameRate);
        layers = std::max<double>(layers, Screen::layers());
        draw_calls = std::max<double>(draw_calls, Screen::draw_calls());
      }
      Engine::End();
    }
    state.counters["prologue_layers"] = layers;
    state.counters["prologue_draw_calls"] = draw_calls;
    state.counters["prologue_frame_ms"] = frame;
  }
}
BENCHMARK(Prologue)->Iterations(1);

}  // namespace
