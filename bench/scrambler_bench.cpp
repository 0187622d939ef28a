// What the word scrambler costs: to open its board, each frame of it, and what it asks for while
// nobody touches anything, offered and open.
#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/resources/template.h"
#include "game/hero/hero_controller.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"

namespace {

// Measures frames in one scene three times: before the scrambler is there, while it is offered and
// with its board open. The counters hold differences, so that the scene's own cost drops out. The
// single frame that takes the Return key is timed between the last two. Each stage builds on the
// one before, so their order can't change.
constexpr int kFrames = 300;
constexpr float kTick = 1 / 30.0f;

struct Rest {
  double milliseconds = 1e9;  // of the quickest frame
  long allocations = 0;
};

Rest Measure() {
  // Two seconds pass unmeasured, so that what the last change set off can die down.
  for (int i = 0; i < 60; ++i) Engine::Frame(kTick);
  Rest rest;
  long before = Allocations();
  for (int i = 0; i < kFrames; ++i) {
    auto start = std::chrono::steady_clock::now();
    Engine::Frame(kTick);
    std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
    // Other work on the machine only lengthens a frame, so the quickest comes closest to the true
    // cost. Allocations are summed over all 300 instead.
    rest.milliseconds = std::min(rest.milliseconds, taken.count());
  }
  rest.allocations = Allocations() - before;
  return rest;
}

void Scrambler(benchmark::State& state) {
  const std::string folder = std::filesystem::temp_directory_path() / "vellix_bench";
  for (auto _ : state) {
    Engine::Begin({.scene = "hud", .saves = folder, .headless = true});
    Engine::Frame(kTick);
    vec3 place = World::myHeroController->transform().position() + vec3(2, 0.9f, 0);
    // Ten letters in a row, the first 2 units from the hero and the last at 2 + 9 * 2.3 = 22.7.
    for (const char* letter : {"w", "a", "l", "k", "c", "a", "t", "s", "u", "p"}) {
      Instantiate(World::LetterPrefab(letter), place);
      place.x += 2.3f;
    }
    Menu::segmentNumber = Menu::wSTutorialSegmentNumber() + 1;
    Rest without = Measure();
    Instantiate(Load<Template>("scrambler"));
    Rest offered = Measure();
    Input::Play("0 key Return tap");
    auto start = std::chrono::steady_clock::now();
    Engine::Frame(kTick);
    std::chrono::duration<double, std::milli> opening = std::chrono::steady_clock::now() - start;
    Rest open = Measure();
    if (!WordScrambler::mScramblerActive) state.SkipWithError("the board didn't open");
    // The scene's own allocations are in both sums and come off twice: 50 offered, 70 open and 40
    // without leave 40. A result below zero is reported as 0.
    long asked = offered.allocations + open.allocations - 2 * without.allocations;
    state.counters["scrambler_opens_ms"] = opening.count() - without.milliseconds;
    state.counters["scrambler_frame_ms"] = open.milliseconds - without.milliseconds;
    state.counters["scrambler_idle_allocations"] = static_cast<double>(std::max(asked, 0L));
    Engine::End();
    std::filesystem::remove_all(folder);
  }
}
BENCHMARK(Scrambler)->Iterations(1);

}  // namespace
