// Renders the sounds of a recipe:
//   render_sound content/sounds/steps.json build/content/sounds/steps.wav
// makes steps/wood_0.wav and whatever else the recipe holds.
#include <sndfile.h>
#include <unistd.h>

#include <filesystem>

#include "engine/log.h"
#include "tools/render_sound/filters.h"
#include "tools/render_sound/synthesis.h"

namespace fs = std::filesystem;

static bool Write(const fs::path& file, const std::vector<Samples>& channels) {
  size_t count = channels.size(), length = channels[0].size();
  std::vector<float> samples(length * count);
  for (size_t i = 0; i < samples.size(); ++i) samples[i] = channels[i % count][i / count];
  SF_INFO info{.samplerate = kRate,
               .channels = static_cast<int>(count),
               .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
  fs::path unfinished = file.string() + Log::Join(".", static_cast<int>(getpid()));
  SNDFILE* sound = sf_open(unfinished.c_str(), SFM_WRITE, &info);
  if (!sound) return Log::Error(file.string(), ": ", sf_strerror(nullptr)), false;
  sf_writef_float(sound, samples.data(), static_cast<sf_count_t>(length));
  sf_close(sound);
  fs::rename(unfinished, file);  // at once: another build may be reading it
  return true;
}

int main(int count, char** arguments) {
  if (count != 3) return Log::Error("usage: render_sound recipe.json family.wav"), 2;
  fs::path source = arguments[1], folder = fs::path(arguments[2]).replace_extension();
  Family family;
  if (!ReadFamily(source, family)) return 1;
  fs::create_directories(folder);
  for (const auto& [name, recipe] : family.sounds) {
    for (int take = 0; take < recipe.takes; ++take) {
      std::string called = recipe.takes > 1 ? Log::Join(name, "_", take) : name;
      if (!Write(folder / (called + ".wav"), Render(recipe, family, called))) return 1;
    }
  }
  return 0;
}
