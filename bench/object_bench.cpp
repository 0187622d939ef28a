// What the play costs where nothing happens: components without hooks and routines that sleep.
#include <benchmark/benchmark.h>

#include "engine/engine.h"
#include "engine/object/play.h"

namespace {

// Spreads 10000 sleeping routines over 2000 components, five on each, and times whole frames in
// which none of them wakes: at 1/30 s a frame, a sleep of 1e6 seconds lasts 30 million frames.
constexpr int kRoutines = 10000, kComponents = 2000;

class Sleeper : public Component {
 public:
  Routine Sleep() { co_await Seconds(1e6); }
  BOOST_DESCRIBE_CLASS(Sleeper, (Component), (), (), ())
};
COMPONENTS(Sleeper);

void RestingFrame(benchmark::State& state) {
  for (int i = 0; i < kComponents; ++i) {
    auto& sleeper = MakeObject("sleeper")->Add<Sleeper>();
    for (int j = 0; j < kRoutines / kComponents; ++j) sleeper.Run(sleeper.Sleep());
  }
  for (auto _ : state) Engine::Frame(1 / 30.0f);
  // An inverted rate is seconds divided by the value, here microseconds per iteration: 2 ms a
  // frame shows as 2000.
  state.counters["resting_frame_us"] = benchmark::Counter(
      state.iterations() * 1e-6, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
  Play::LeaveScene();
}
BENCHMARK(RestingFrame);

}  // namespace
