// What animators cost that have nothing to do: every letter on the ground has one.
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "engine/animation/animator.h"
#include "engine/animation/animators.h"
#include "engine/engine.h"
#include "engine/object/play.h"
#include "engine/resources/template.h"

namespace {

// As many ways and curves as a letter has.
std::string LetterController() {
  const char* kinds[] = {"smash", "destroy", "press", "disolve", "censor", "digest", "fadeout"};
  std::string parameters = R"("activate": false, "justWord": false)", any, states;
  for (std::string kind : kinds) {
    parameters += ", \"" + kind + "\": \"trigger\"";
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

void RestingAnimators(benchmark::State& state) {
  auto folder = std::filesystem::temp_directory_path() / "vellix_bench";
  std::filesystem::create_directories(folder / "animations");
  std::filesystem::create_directories(folder / "templates");
  std::ofstream(folder / "animations/letter.json") << LetterController();
  std::ofstream(folder / "templates/letter.json")
      << R"({"name": "letter", "Animator": {"controller": "letter"}, "children": [{"name": "glow"}]})";
  Resources::SetRoot(folder);
  for (int i = 0; i < state.range(0); ++i) Instantiate(Load<Template>("letter"));
  Engine::Frame(0.02f);
  for (auto _ : state) Animators::Advance();
  Play::LeaveScene();
  std::filesystem::remove_all(folder);
}
BENCHMARK(RestingAnimators)->Arg(100)->Arg(400)->Unit(benchmark::kMicrosecond);

}  // namespace
