// What is heard costs: choosing, reading and mixing it for one frame.
#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

#include "bench/allocations.h"
#include "engine/object/play.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/loudspeaker.h"

namespace {

// Starts looping sources and times how long the loudspeaker takes to advance by one tick, without
// running any frames of the game. The second measurement adds to the sources of the first: 4 + 8 =
// 12 play in one, 412 in the other.
constexpr int kFrames = 900, kSettles = 30;
constexpr float kTick = 1 / 30.0f;

void Loop(const char* clip, int times) {
  for (int i = 0; i < times; ++i) {
    AudioSource& source = MakeObject(clip)->Add<AudioSource>();
    source.clip = Load<AudioClip>(clip);
    source.loop = true;
    source.volume = 0.1f;
    source.Play();
  }
}

void Sound(benchmark::State& state) {
  auto file = std::filesystem::temp_directory_path() / "sound_bench.wav";
  Resources::SetRoot("content");
  auto measure = [&](const char* name) {
    // One second passes unmeasured, so that what new sources need only at their start isn't
    // counted.
    for (int i = 0; i < kSettles; ++i) Loudspeaker::Advance(kTick);
    long before = Allocations();
    auto began = std::chrono::steady_clock::now();
    for (int i = 0; i < kFrames; ++i) Loudspeaker::Advance(kTick);
    std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - began;
    state.counters[std::string(name) + "_frame_ms"] = taken.count() / kFrames;
    state.counters[std::string(name) + "_allocations"] =
        static_cast<double>(Allocations() - before) / kFrames;
  };
  for (auto _ : state) {
    Loudspeaker::Open(true, file);
    for (const char* music : {"music/theme", "air/soft", "air/thin", "air/grass"}) Loop(music, 1);
    Loop("letters/slide", 8);
    measure("sound");  // as much as a busy place has
    Loop("letters/slide", 400);
    measure("sound_crowd");
    // The sources go while the loudspeaker is still open, and the file is removed only after it is
    // closed, since some platforms refuse to delete an open file.
    Play::LeaveScene();
    Loudspeaker::Close();
    std::filesystem::remove(file);
  }
}
BENCHMARK(Sound)->Iterations(1);

}  // namespace
