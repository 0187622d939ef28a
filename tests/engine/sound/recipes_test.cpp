/*
 * Checks the recipes in content/sounds and the sounds rendered from them. One test collects the
 * names that the game and its data mention and expects every sound and every part to be of use to
 * somebody. The other loads every take and has Check measure its level and its ends. Both work on
 * relative paths, so they must run from the folder that holds content and game, after the sounds
 * were rendered.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/log.h"
#include "engine/sound/audio_clip.h"

namespace {

namespace fs = std::filesystem;

// Divides a sample of 16 bits into the range from -1 to 1.
constexpr float kFull = 32768;
// Added to one side of a comparison, so that a loop with silence at both ends passes.
constexpr float kSilence = 0.0005f;

// The largest step from one sample to the next; the first one follows the last. Whoever looks at
// every sample there is counts in whole numbers.
float Steepest(const std::vector<short>& samples, int channels, size_t from, size_t to) {
  const short* all = samples.data();
  int steepest = 0;
  for (size_t i = from; i < to; ++i) {
    // The channels take turns, so the sample before on the same channel lies that many places
    // back. The first ones wrap round to the end: with two channels and 8 samples, number 1 is
    // compared with number 7.
    int step =
        all[i] -
        all[i < static_cast<size_t>(channels) ? i + samples.size() - channels : i - channels];
    if (step > steepest) steepest = step;
    else if (-step > steepest) steepest = -step;
  }
  return static_cast<float>(steepest) / kFull;
}

// The root of the mean square, over all channels together. The range must not be empty, as the sum
// is divided by its length.
float Loudness(const std::vector<short>& samples, size_t from, size_t to) {
  float sum = 0;
  for (size_t i = from; i < to; ++i) sum += samples[i] / kFull * samples[i] / kFull;
  return std::sqrt(sum / (to - from));
}

// Takes the expected length in seconds for a loop, and 0 for a sound that plays once.
void Check(const std::string& path, float loop) {
  SCOPED_TRACE(path);
  Loaded<AudioClip> clip = Load<AudioClip>(path);
  ASSERT_TRUE(clip) << "it is in a recipe, but was not rendered";
  std::vector<short> samples = clip->Read();
  auto [low, high] = std::minmax_element(samples.data(), samples.data() + samples.size());
  // The signs turn both samples into int, so the lowest one, -32768, can be negated and std::max
  // gets two values of one type. 0.891 is one decibel below full.
  EXPECT_LT(std::max(-*low, +*high) / kFull, 0.891f) << "leaves less than 1 dB";
  EXPECT_GT(std::max(-*low, +*high) / kFull, 0.03f) << "can hardly be heard";
  // A fiftieth of a second over all channels: 1920 values for two channels at 48000 a second.
  size_t count = samples.size(), some = clip->channels() * clip->rate() / 50;
  if (loop > 0) {
    EXPECT_NEAR(clip->length(), loop, 0.01f) << "doesn't go all its rounds";
    // The step from the end back to the beginning may be as steep as the steepest within the
    // sound, but no steeper.
    EXPECT_LE(Steepest(samples, clip->channels(), 0, clip->channels()),
              Steepest(samples, clip->channels(), clip->channels(), count))
        << "clicks where it begins again";
    // The beginning must be at least about half as loud as the end.
    EXPECT_GT(Loudness(samples, 0, some) + kSilence, Loudness(samples, count - some, count) / 2)
        << "breaks off where it begins again";
  } else {
    EXPECT_LT(std::abs(samples.front()) / kFull, 0.002f) << "clicks at its beginning";
    EXPECT_LT(std::abs(samples.back()) / kFull, 0.002f) << "clicks at its end";
  }
}

using Recipes = std::map<std::string, nlohmann::json>;

Recipes AllFamilies() {
  Recipes families;
  for (const auto& file : fs::directory_iterator("content/sounds"))
    if (file.path().extension() == ".json")
      families[file.path().stem()] =
          nlohmann::json::parse(std::ifstream(file.path()), nullptr, true, true);
  return families;
}

// All that stands between quotes in the scenes and in the code of the game.
std::set<std::string> AllTold() {
  std::set<std::string> told;
  for (const char* root : {"content", "game"})
    for (const auto& file : fs::recursive_directory_iterator(root)) {
      fs::path ending = file.path().extension();
      // The recipes themselves are left out, because being written down there doesn't mean that a
      // sound is played.
      if (file.path().parent_path() == "content/sounds" || (ending != ".json" && ending != ".cpp"))
        continue;
      std::ifstream text(file.path());
      // Cuts at each quote and so also gathers what stands between two texts. That does no harm,
      // as only names are looked up in it.
      for (std::string words; std::getline(text, words, '"');) told.insert(words);
    }
  return told;
}

// Takes may be named one by one, and a name may end where a number is added.
std::string WithoutNumber(const std::string& name) {
  // "wood/thud_12" and "wood/thud_" both become "wood/thud", while "lamp2" stays as it is because
  // no underscore comes before its number.
  size_t end = name.find_last_not_of("0123456789");
  return end != name.npos && name[end] == '_' ? name.substr(0, end) : name;
}

TEST(RecipesTest, SomebodyPlaysWhateverIsWritten) {
  std::set<std::string> told, played;
  for (const std::string& words : AllTold()) told.insert(WithoutNumber(words));
  Recipes families = AllFamilies();
  auto note = [&played](const std::string& family, const nlohmann::json& layers) {
    // A layer names what it makes without its folder, which may be its own family or the
    // instruments, so both are noted.
    for (const auto& layer : layers)
      for (const std::string& folder : {family, std::string("instruments")})
        played.insert(folder + "/" + layer["make"].get<std::string>());
  };
  for (auto& [family, recipes] : families) {
    // A family without sounds gets a null here, which has nothing to go through. The same holds
    // for parts.
    for (const auto& [name, sound] : recipes["sounds"].items()) {
      note(family, sound["layers"]);
      EXPECT_TRUE(told.contains(WithoutNumber(family + "/" + name))) << family << "/" << name;
    }
    for (const auto& layers : recipes["parts"]) note(family, layers);
  }
  // Needs a round of its own: a part may be used by a family that comes later in the first one.
  for (auto& [family, recipes] : families)
    for (const auto& [part, layers] : recipes["parts"].items())
      EXPECT_TRUE(played.contains(family + "/" + part)) << family << "/" << part;
}

TEST(RecipesTest, RenderedSoundsAreClean) {
  Resources::SetRoot("content");
  int sounds = 0;
  for (auto& [folder, family] : AllFamilies()) {
    for (const auto& [name, recipe] : family["sounds"].items()) {
      std::string path = folder + "/" + name;
      int takes = recipe.value("takes", 1);
      // A loop of 2 seconds with 4 rounds is rendered as 8. Without a loop this stays 0, and Check
      // looks for quiet ends instead.
      float loop = recipe.value("loop", 0.0f) * recipe.value("rounds", 1.0f);
      // Several takes are numbered from 0 behind an underscore; a single one has the bare name.
      for (int take = 0; take < takes; ++take, ++sounds)
        Check(takes > 1 ? Log::Join(path, "_", take) : path, loop);
    }
  }
  // With no recipes found, the loops above would pass without having checked anything.
  EXPECT_GT(sounds, 0);
}

}  // namespace
