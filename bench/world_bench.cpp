// What a chapter costs: a frame of it while nothing happens, and the frames in which the hero comes
// into another segment.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "bench/allocations.h"
#include "engine/engine.h"
#include "engine/object/play.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/resources/project.h"
#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"
#include "game/world/chapter.h"
#include "game/world/world_triggers.h"

namespace {

constexpr int kSegments = 16, kLetters = 200, kThings = 100;
constexpr float kLength = 60, kFrame = 1 / 30.0f;

// The box is 16 * 60 = 960 wide and its object stands at x = 480, so the ground runs from 0 to 960
// under the whole row of segments. At y = -1 and 2 high, it has its top at 0.
void MakeGround() {
  Ref<Object> ground = MakeObject("ground");
  ground->SetLayer(World::ground);
  ground->transform().SetPosition(vec2(kSegments * kLength / 2, -1));
  ground->Add<BoxCollider>().SetSize({kSegments * kLength, 2});
}

// The number decides only how many things the segment gets. With 13 letters the last one stands at
// x = 44 and with 7 plates at 58, both within the segment's length of 60.
void MakeSegment(int number) {
  Ref<Object> object = MakeObject("segment");
  object->SetLayer(12);  // zones
  WorldTriggers& segment = object->Add<WorldTriggers>();
  segment.exit = {kLength, 0};
  segment.newStartPoint = {4, 1};
  BoxCollider& entrance = object->Add<BoxCollider>();
  entrance.SetTrigger(true);
  entrance.SetOffset({2, 1});
  // Splits a total without losing the remainder. Of 200 letters segment 0 gets 200 / 16 = 12 and
  // segment 1 gets 25 - 12 = 13, and the shares of all 16 add up to 200 again.
  auto share = [number](int all) {
    return all * (number + 1) / kSegments - all * number / kSegments;
  };
  for (int i = 0; i < share(kLetters); ++i)
    segment.things.push_back(
        {.prefab = World::LetterPrefab(std::string(1, static_cast<char>('a' + i % 14))),
         .position = vec3(8 + 3 * i, 1, 0)});
  for (int i = 0; i < share(kThings); ++i)
    segment.things.push_back({.prefab = Load<Template>("prologue/plate"),
                              .position = vec3(10 + 8 * i, 8, 0),
                              .words = "lift" + std::to_string(i)});
}

// Gives the wall time of one frame. The game's own step stays at 1/30 s however long the frame
// takes, so a slow machine plays the same scene.
double Milliseconds() {
  auto start = std::chrono::steady_clock::now();
  Engine::Frame(kFrame);
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start)
      .count();
}

void Segments(benchmark::State& state) {
  double entering = 1e9, frame = 1e9;
  long allocations = 0;
  for (auto _ : state) {
    Resources::SetRoot("content");
    Project::Open();
    Physics::Open();
    MakeGround();
    for (int i = 0; i < kSegments; ++i) MakeSegment(i);
    Ref<Object> object = MakeObject("World");
    object->SetTag("world");
    object->Add<AudioSource>();
    object->Add<AudioSource>();
    object->Add<WordCraft>();
    World& world = object->Add<World>();
    world.startPoint = MakeObject("start")->transform();
    Chapter& chapter = object->Add<Chapter>();
    chapter.heroPrefab = Load<Template>("hero");
    World::staticGroundLayer = Layers::Only(World::ground) | Layers::Only(World::letter);
    // Two seconds of game time pass unmeasured, so that the cost of starting the scene stays out
    // of the figures.
    for (int i = 0; i < 60; ++i) Engine::Frame(kFrame);

    // The longest frame of a change; the quickest change of all, since machines are shared.
    for (int i = 1; i < kSegments; ++i) {
      // The x offset of 2 is that of the entrance's collider, so he is put right onto the trigger.
      World::hero->transform().SetPosition(chapter.worldTriggers[i]->transform().position() +
                                           vec3(2, 0.5f, 0));
      double longest = 0;
      for (int k = 0; k < 40; ++k) longest = std::max(longest, Milliseconds());
      entering = std::min(entering, longest);
      // Without this check a change that never took place would pass for a very quick one.
      if (World::segment != chapter.worldTriggers[i])
        return state.SkipWithError("he didn't come in");
    }
    for (int i = 0; i < 200; ++i) Engine::Frame(kFrame);
    // The quiet frames below are to be measured without this call falling into some of them.
    object->Get<WordCraft>()->CancelCalls(&WordCraft::CheckWordCrafts);
    for (int i = 0; i < 300; ++i) {
      long before = Allocations();
      frame = std::min(frame, Milliseconds());
      // The first eleven frames don't count, which leaves 289. The counter is their sum, so a
      // single allocation in any of them shows.
      if (i > 10) allocations += Allocations() - before;
    }
    Play::LeaveScene();
  }
  state.counters["segment_enter_longest_frame_ms"] = entering;
  state.counters["chapter_frame_ms"] = frame;
  state.counters["chapter_idle_allocations"] = static_cast<double>(allocations);
}
// One pass builds the whole chapter and walks through it. The benchmark's own time includes that
// building, so the counters are the figures to read.
BENCHMARK(Segments)->Iterations(1);

}  // namespace
