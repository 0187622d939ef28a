// What animators cost that have nothing to do: every letter on the ground has one.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>

#include "engine/animation/animators.h"
#include "engine/engine.h"
#include "engine/log.h"
#include "engine/object/play.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"

namespace {

// As many ways and curves as a letter has.
std::string LetterController() {
  // Each kind turns up three times under the same name: as a trigger in the parameters, as an
  // entry of "any" that leads from the trigger to its state, and as a state with four curves.
  const char* kinds[] = {"smash", "destroy", "press", "disolve", "censor", "digest", "fadeout"};
  std::string parameters = R"("activate": false, "justWord": false)", any, states;
  for (std::string kind : kinds) {
    parameters += ", \"" + kind + "\": \"trigger\"";
    // Only this list starts empty, so its first entry goes without a comma. The other two are
    // pasted behind entries that are already there.
    any += (any.empty() ? "\"" : ", \"") + kind + "\": \"" + kind + "\"";
    states +=
        ", \"" + kind + R"(": {"curves": {"scale": {"0": 1, "0.5": 0}, "angle": {"0": 0, "0.5": 90},
      "glow/scale": {"0": 1, "0.5": 0}, "glow/position": {"0": [0, 0], "0.5": [1, 1]}}})";
  }
  return "{\"parameters\": {" + parameters + "}, \"any\": {" + any + R"(}, "states": {
    "rest": {"curves": {"glow/active": false}, "to": {"lit": "activate", "half": "justWord"}},
    "lit": {"loop": true, "curves": {"glow/scale": {"0": 1, "1": 1.2, "2": 1}}, "to": {"rest": "!activate"}},
    "half": {"to": {"rest": "!justWord"}})" +
         states + "}}";
}

// Seconds that the quickest frames take.
double TimeFrame(int letters) {
  for (int i = 0; i < letters; ++i) Instantiate(Load<Template>("letter"));
  // One whole frame passes untimed, so that what new letters do in their first frame stays out of
  // the samples.
  Engine::Frame(Time::kStep);
  std::vector<double> times(1000);
  for (double& time : times) {
    auto start = std::chrono::steady_clock::now();
    // Called directly, without the rest of a frame, so nothing but the animators is timed.
    Animators::Advance();
    time = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  }
  Play::LeaveScene();
  // Puts the sample with a hundred others at or below it at index 100 of the 1000. That leaves out
  // the slow, disturbed samples without trusting a single lucky one.
  std::nth_element(times.begin(), times.begin() + 100, times.end());
  return times[100];
}

void RestingAnimators(benchmark::State& state) {
  // The process number in the name keeps runs at the same time out of each other's folders.
  auto folder = std::filesystem::temp_directory_path() / Log::Join("vellix_bench_", getpid());
  std::filesystem::create_directories(folder / "animations");
  std::filesystem::create_directories(folder / "templates");
  // The stream is a temporary, so the file is closed at the end of the statement, before anything
  // loads it.
  std::ofstream(folder / "animations/letter.json") << LetterController();
  std::ofstream(folder / "templates/letter.json")
      << R"({"name": "letter", "Animator": {"controller": "letter"}, "children": [{"name": "glow"}]})";
  Resources::SetRoot(folder);
  for (auto _ : state) {
    double some = TimeFrame(100), many = TimeFrame(400);
    // Seconds for 400 letters become nanoseconds for one: 20 microseconds in all give 50.
    state.counters["resting_animator_ns"] = many / 400 * 1e9;
    // About 4 if the cost grows in step with the number of letters; more means that each letter
    // slows the others.
    state.counters["resting_animators_growth"] = many / some;
  }
  std::filesystem::remove_all(folder);
}
BENCHMARK(RestingAnimators)->Iterations(1);

}  // namespace
