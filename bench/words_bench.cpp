// What words cost: a check of all letters in play, and the frames between the checks.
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
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/lexicon.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"

namespace {

constexpr int kWordLength = 4;
constexpr float kLetter = 2.2f, kGap = 4, kRow = 4;  // units from one to the next
constexpr float kApart = 3;

// Different words that mean nothing special, half of them out of the dictionary.
std::vector<std::string> SomeWords(int count) {
  std::vector<std::string> words;
  for (const std::string& word : WordCraft::GetWordsFromTxt("Dictionary/en-vantils.dict")) {
    if (std::ssize(words) == count) break;
    if (word.size() != kWordLength || WordCraft::isGoldenWord(word) ||
        WordCraft::whiteBubbleWords.Contains(word) || WordCraft::worldEasterEggWords.Contains(word))
      continue;
    words.push_back(word);
    if (words.size() % 2 == 0) words.back()[0] = words.back()[1] = 'q';
  }
  return words;
}

Ref<WordCraft> MakeWorld() {
  Resources::SetRoot("content");
  Project::Open();
  Physics::Open();
  Ref<Object> world = MakeObject("World");
  world->SetTag("world");
  for (int i = 0; i < 2; ++i) world->Add<AudioSource>();
  world->Add<World>();
  World::staticGroundLayer = Layers::Only(World::ground) | Layers::Only(World::letter);
  Ref<Object> ground = MakeObject("ground");
  ground->SetLayer(World::ground);
  ground->transform().SetPosition(vec2(0, -2));
  ground->Add<BoxCollider>().SetSize({2000, 2});
  return &world->Add<WordCraft>();
}

// Puts words into rows, the things that wait for the first of them beside them.
void Spell(const std::vector<std::string>& words, int rows, int allowed) {
  List<std::string> entries;
  List<Ref<Object>> things;
  for (int i = 0; i < std::ssize(words); ++i) {
    int column = i / rows, row = i % rows;
    vec2 place(column * (kWordLength * kLetter + kGap), row * kRow);
    for (char letter : words[i]) {
      Instantiate(World::LetterPrefab(std::string(1, letter)), vec3(place, 0));
      place.x += kLetter;
    }
    if (things.size() == allowed) continue;
    Ref<Object> thing = MakeObject("thing");
    thing->transform().SetPosition(place);
    thing->Add<Assets>();
    things.push_back(thing);
    entries.push_back("unspelled-" + words[i] + "-neither");
  }
  WordCraft::ConfigureSegment(entries, things, {});
  Play::StartPending();
}

// Milliseconds of a check in which nothing changes; the quickest of many, since machines are
// shared.
double TimeCheck(int letters, bool manyRows, int allowed) {
  Ref<WordCraft> engine = MakeWorld();
  int count = letters / kWordLength;
  Spell(SomeWords(count), manyRows ? count : 2, std::min(allowed, count));
  for (int i = 0; i < 3; ++i) engine->CheckWordCrafts();
  double quickest = 1e9;
  for (int i = 0; i < 500; ++i) {
    auto start = std::chrono::steady_clock::now();
    engine->CheckWordCrafts();
    std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
    quickest = std::min(quickest, taken.count());
  }
  Play::LeaveScene();
  return quickest;
}

void Dictionary(benchmark::State& state) {
  Resources::SetRoot("content");
  for (auto _ : state) benchmark::DoNotOptimize(Lexicon());
  state.counters["dictionary_ms"] = benchmark::Counter(
      1e-3, benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}
BENCHMARK(Dictionary);

void WordChecks(benchmark::State& state) {
  double slowest = 0, growth = 0;
  for (auto _ : state)
    for (bool manyRows : {false, true})
      for (int allowed : {1, 10, 40}) {
        double some = TimeCheck(100, manyRows, allowed), many = TimeCheck(400, manyRows, allowed);
        slowest = std::max(slowest, many);
        growth = std::max(growth, many / some);
      }
  state.counters["word_check_400_ms"] = slowest;
  state.counters["word_check_growth"] = growth;
}
BENCHMARK(WordChecks)->Iterations(1);

// Letters on the ground, some of them in words that work, and a hero who looks at them.
void IdleLetters(benchmark::State& state) {
  constexpr float kFrame = 1 / 30.0f;
  constexpr int kBetweenChecks = 8;  // frames that surely hold none
  long allocations = 0;
  for (auto _ : state) {
    Ref<WordCraft> engine = MakeWorld();
    Spell(SomeWords(25), 1, 10);
    World::hero = MakeObject("hero");
    for (int i = 0; i < 300; ++i) Engine::Frame(kFrame);
    for (int round = 0; round < 10; ++round) {
      engine->CancelCalls(&WordCraft::CheckWordCrafts);
      engine->CheckWordCrafts();
      Engine::Frame(kFrame);
      long before = Allocations();
      for (int i = 0; i < kBetweenChecks; ++i) Engine::Frame(kFrame);
      allocations += Allocations() - before;
    }
    Play::LeaveScene();
  }
  state.counters["letters_idle_allocations"] = static_cast<double>(allocations);
}
BENCHMARK(IdleLetters)->Iterations(1);

// Milliseconds of a frame, from the physics step to the drawing, in which letters stand about; the
// quickest of many.
double TimeFrame(int letters) {
  MakeWorld();
  const int middle = letters / 2;
  for (int i = 0; i < letters; ++i)  // far enough apart to spell nothing
    Instantiate(World::LetterPrefab("n"), vec3((i - middle) * kApart, 0, 0));

  for (int i = 0; i < 200; ++i) Engine::Frame(Time::kStep);
  double quickest = 1e9;
  for (int i = 0; i < 300; ++i) {
    auto start = std::chrono::steady_clock::now();
    Engine::Frame(Time::kStep);
    std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
    quickest = std::min(quickest, taken.count());
  }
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
  state.counters["letter_frame_growth"] = many / some;
}
BENCHMARK(LetterFrames)->Iterations(1);

}  // namespace
