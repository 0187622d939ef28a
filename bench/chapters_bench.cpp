// What a chapter costs: its heaviest picture, and its slowest second. Somebody walks ahead in each
// segment until something stops him.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <string>

#include "engine/engine.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "game/play/menu.h"
#include "game/play/story.h"

namespace {

// Plays each segment of a chapter in an engine of its own and keeps the worst figures over all of
// them. A second here is thirty frames of game time, however long they take to compute. The
// counters are set once, after the last segment.
constexpr int kFrameRate = 30, kWalk = 15;  // seconds

void Chapter(benchmark::State& state, const std::string& scene, int number) {
  for (auto _ : state) {
    double layers = 0, draw_calls = 0, frame = 0;
    for (int segment = 0; segment < std::ssize(story::Segments(number)); ++segment) {
      Menu::startSegment = segment;
      Engine::Begin({.scene = scene, .headless = true});
      // D goes down and is not released by this script; the taps of W come while it is held.
      Input::Play("2 key D down\n5 key W tap\n8 key W tap");
      for (int second = 0; second < kWalk; ++second) {
        auto began = std::chrono::steady_clock::now();
        for (int i = 0; i < kFrameRate; ++i) Engine::Frame(1.0f / kFrameRate);
        std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - began;
        // The first second of a segment doesn't count towards the time. The figure is a mean over
        // thirty frames, so 600 ms give 20, and one slow frame is smoothed out.
        if (second > 0) frame = std::max(frame, taken.count() / kFrameRate);
        layers = std::max<double>(layers, Screen::layers());
        draw_calls = std::max<double>(draw_calls, Screen::draw_calls());
      }
      Engine::End();
    }
    // The scene's name goes in front, so that the chapters' figures stay apart.
    state.counters[scene + "_layers"] = layers;
    state.counters[scene + "_draw_calls"] = draw_calls;
    state.counters[scene + "_frame_ms"] = frame;
  }
}
BENCHMARK_CAPTURE(Chapter, prologue, "prologue", 0)->Iterations(1);
BENCHMARK_CAPTURE(Chapter, rain, "chapter1", 1)->Iterations(1);
BENCHMARK_CAPTURE(Chapter, works, "chapter2", 2)->Iterations(1);
BENCHMARK_CAPTURE(Chapter, dusk, "chapter3", 3)->Iterations(1);

}  // namespace
