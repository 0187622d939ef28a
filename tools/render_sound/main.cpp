// Renders the sounds of a recipe:
//   render_sound content/sounds/steps.json build/content/sounds/steps.wav
// makes steps/wood_0.wav and whatever else the recipe holds, or only what is named behind. What is
// long is kept small, as .flac.
#include <malloc.h>
#include <sndfile.h>
#include <unistd.h>

#include <filesystem>
#include <set>

#include "engine/log.h"
#include "tools/render_sound/filter.h"
#include "tools/render_sound/synthesis.h"

namespace fs = std::filesystem;

static constexpr int kLong = 10 * kRate;  // samples
static constexpr int kMemory = 1 << 30;   // bytes

static bool IsSound(const fs::path& file) {
  return file.extension() == ".wav" || file.extension() == ".flac";  // and not an unfinished one
}

static bool Write(fs::path file, const std::vector<Samples>& channels) {
  size_t count = channels.size(), length = channels[0].size();
  std::vector<float> samples(length * count);
  for (size_t i = 0; i < samples.size(); ++i) samples[i] = channels[i % count][i / count];
  bool small = length >= kLong;
  fs::remove(file.string() + (small ? ".wav" : ".flac"));  // it may have been shorter, or longer
  file += small ? ".flac" : ".wav";
  SF_INFO info{.samplerate = kRate,
               .channels = static_cast<int>(count),
               .format = (small ? SF_FORMAT_FLAC : SF_FORMAT_WAV) | SF_FORMAT_PCM_16};
  fs::path unfinished = file.string() + Log::Join(".", static_cast<int>(getpid()));
  SNDFILE* sound = sf_open(unfinished.c_str(), SFM_WRITE, &info);
  if (!sound) return Log::Error(file.string(), ": ", sf_strerror(nullptr)), false;
  sf_writef_float(sound, samples.data(), static_cast<sf_count_t>(length));
  sf_close(sound);
  fs::rename(unfinished, file);  // at once: another build may be reading it
  return true;
}

int main(int count, char** arguments) {
  if (count != 3 && count != 4)
    return Log::Error("usage: render_sound recipe.json family.wav [sound]"), 2;
  fs::path source = arguments[1], folder = fs::path(arguments[2]).replace_extension();
  Family family;
  if (!ReadFamily(source, family)) return 1;
  fs::create_directories(folder);
  // Each stroke on a string takes megabytes: they are kept for the next one.
  mallopt(M_MMAP_THRESHOLD, kMemory);
  mallopt(M_TRIM_THRESHOLD, kMemory);
  std::set<fs::path> made;
  for (const auto& [name, recipe] : family.sounds) {
    if (count == 4 && name != arguments[3]) continue;
    for (int take = 0; take < recipe.takes; ++take) {
      std::string called = recipe.takes > 1 ? Log::Join(name, "_", take) : name;
      if (!Write(folder / called, Render(recipe, family, called))) return 1;
      made.insert(called);
    }
  }
  // What the recipe has no more would hide that somebody still plays it.
  for (const fs::path& file : std::vector<fs::path>(fs::directory_iterator(folder), {}))
    if (count == 3 && !made.contains(file.stem()) && IsSound(file)) fs::remove(file);
  return 0;
}
