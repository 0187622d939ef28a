// What letters cost that stand about and do nothing, from the physics step to the drawing.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "engine/engine.h"
#include "engine/object/play.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/resources/project.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/words/word_craft.h"
#include "game/world/world.h"

namespace {

// Builds the same world with 100 and then with 400 letters in a row and compares their quickest
// frames. Whole frames are timed, so the fixed cost of the world is in both figures.
constexpr float kSpace = 3;  // far enough apart to spell nothing

// Milliseconds; the quickest of many, since machines are shared.
double TimeFrame(int letters) {
  Resources::SetRoot("content");
  Project::Open();
  Physics::Open();
  Ref<Object> world = MakeObject("World");
  world->SetTag("world");
  for (int i = 0; i < 2; ++i) world->Add<AudioSource>();
  world->Add<World>();
  World::staticGroundLayer = Layers::Only(World::ground) | Layers::Only(World::letter);
  world->Add<WordCraft>();
  Ref<Object> ground = MakeObject("ground");
  ground->SetLayer(World::ground);
  ground->transform().SetPosition(vec2(0, -1));
  // Wide enough for the row on the right of the centre: 100 letters reach x = 297, and the ground
  // is 610 wide, so it ends at 305.
  ground->Add<BoxCollider>().SetSize({static_cast<float>(letters) * kSpace * 2 + 10, 2});
  for (int i = 0; i < letters; ++i)
    Instantiate(World::LetterPrefab("n"), vec3(static_cast<float>(i) * kSpace, 1, 0));

  // The letters start above the ground; these frames let them drop and settle before the clock
  // runs.
  for (int i = 0; i < 200; ++i) Engine::Frame(Time::kStep);
  double quickest = 1e9;
  for (int i = 0; i < 300; ++i) {
    auto start = std::chrono::steady_clock::now();
    Engine::Frame(Time::kStep);
    std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
    quickest = std::min(quickest, taken.count());
  }
  // Without this the first hundred letters would still be there when the 400 are made.
  Play::LeaveScene();
  return quickest;
}

void LetterFrames(benchmark::State& state) {
  double some = 0, many = 0;
  for (auto _ : state) {
    some = TimeFrame(100);
    many = TimeFrame(400);
  }
  state.counters["letter_frame_400_ms"] = many;
  // Four times the letters: 0.5 ms and 2 ms give 4. Clearly more means that the cost grows faster
  // than their number.
  state.counters["letter_frame_growth"] = many / some;
}
BENCHMARK(LetterFrames)->Iterations(1);

}  // namespace
