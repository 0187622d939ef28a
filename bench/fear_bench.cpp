// What eight tails cost that hang over the hero, mind him, and strike into his light.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "bench/stage.h"
#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "game/input/my_input.h"
#include "game/monsters/fear_tail.h"
#include "game/words/word_craft.h"

namespace {

// Sets up the hero, a camera, a light and the tails, lets them settle, counts allocations at rest,
// and then times frames in which the tails keep attacking. The counting comes before the first
// attack, so it sees only idle tails.
constexpr float kFrame = 1 / 30.0f;
constexpr int kTails = 8, kUntilAtEase = 60, kStrikesEvery = 60;  // frames

void FearFrame(benchmark::State& state) {
  MakeStage();
  Input::Open("", true);
  MakeObject("player")->Add<MyInput>();
  Instantiate(Load<Template>("hero"));
  Camera& camera = MakeObject("camera")->Add<Camera>();
  camera.main = true;
  camera.size = 14;
  Ref<Object> light = MakeObject("light");
  light->Add<CircleCollider>().SetTrigger(true);
  light->Get<CircleCollider>()->SetRadius(6);
  // A static pointer to an object of this scene; it is cleared below before the scene goes, or it
  // would outlive the light.
  WordCraft::healingFeather = light->Get<Collider>();
  std::vector<Ref<FearTail>> tails;
  // They hang four apart at a height of 13, from x = -14 to x = 14.
  for (int i = 0; i < kTails; ++i)
    tails.push_back(Instantiate(Load<Template>("monsters/ceiling_tail"), vec3(4 * i - 14, 13, 0))
                        ->Get<FearTail>());
  for (int i = 0; i < kUntilAtEase; ++i) Engine::Frame(kFrame);

  long before = Allocations();
  for (int i = 0; i < kUntilAtEase; ++i) Engine::Frame(kFrame);
  // The sum over sixty frames, not a mean.
  state.counters["fear_idle_allocations"] = static_cast<double>(Allocations() - before);
  int frames = 0;
  for (auto _ : state) {
    // All tails are sent at once, in frames 0, 60, 120 and so on.
    if (frames % kStrikesEvery == 0)
      for (const Ref<FearTail>& tail : tails) tail->GoTo(FearTail::ATTACK);
    Engine::Frame(kFrame);
    ++frames;
  }
  // The rate divides by the seconds taken, and the inversion turns that into milliseconds a frame:
  // 300 frames in 1.5 seconds give 0.3 / 1.5 = 0.2, inverted 5.
  state.counters["fear_frame_ms"] =
      benchmark::Counter(frames * 1e-3, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
  WordCraft::healingFeather = nullptr;
  Play::LeaveScene();
}
BENCHMARK(FearFrame);

}  // namespace
