// What is heard in a film.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/log.h"
#include "engine/resources/data.h"
#include "engine/resources/resources.h"
#include "engine/sound/audio_clip.h"
#include "engine/sound/voices.h"
#include "game/play/story.h"
#include "game/walkthrough/walkthrough.h"
#include "tools/filming/footage.h"

namespace {

constexpr float kOffAim = 3, kHighestPeak = -1;  // LU, decibels
constexpr float kMostLost = 8;                   // LU, on a phone
constexpr float kMusic = 10;                     // seconds: so long is no sound
constexpr int kOverAndOver = 5;                  // times in a row
constexpr double kPause = 2;                     // seconds that end such a row
constexpr float kSamePitch = 0.01f;
constexpr float kBlink = 0.1f, kGlance = 0.5f;  // seconds in which a sound has to be noticed
constexpr float kFar = 0.25f;                   // of its loudness: so little of it is left
constexpr double kOneAct = 0.05;                // seconds between the sounds of a single act
const std::set<std::string> kEdge = {"air", "steps", "grounds"};  // nobody has to notice these

// Takes of one sound differ by a number at their end: "steps/grass_3".
std::string Family(const std::string& clip) {
  size_t end = clip.find_last_not_of("0123456789");
  return end != clip.npos && clip[end] == '_' ? clip.substr(0, end) : clip;
}

float Square(float number) { return number * number; }

std::vector<Samples> SamplesOf(const AudioClip& clip) {
  std::vector<short> both = clip.Read();
  std::vector<Samples> channels(clip.channels());
  for (size_t i = 0; i < both.size(); ++i)
    channels[i % channels.size()].push_back(static_cast<float>(both[i]) / 32768);
  return channels;
}

// Of all channels together, wherever in between it sounds.
Thirds Within(const std::vector<Samples>& channels, float from, float seconds) {
  Thirds all{};
  for (const Samples& channel : channels) {
    size_t first = std::min(channel.size(), static_cast<size_t>(std::max(0.0f, from) * kRate));
    size_t count = std::min(channel.size() - first, static_cast<size_t>(seconds * kRate));
    Thirds thirds = ThirdsOf(channel.data() + first, count);
    for (size_t i = 0; i < all.size(); ++i) all[i] += thirds[i];
  }
  return all;
}

// What content/loudness.json asks of a place.
float AimOf(const std::string& place) {
  constexpr const char* kFile = "content/loudness.json";
  std::string text;
  Resources::ReadFile(kFile, text);
  DataSource source(kFile);
  Json json = ParseJson(text, source);
  float aim = -20;
  Data(json, source).ForEach([&](std::string_view, const Data& chapter) {
    chapter.ForEach([&](std::string_view name, const Data& loudness) {
      if (name == place) Read(aim, loudness);
      else if (!story::Find(name)) loudness.Fail("there is no such segment");
    });
  });
  return aim;
}

double Tenths(float value) { return std::lround(value * 10) / 10.0; }

}  // namespace

void Footage::Hear(const Tone& tone) {
  const std::string& path = tone.clip->path();
  if (tone.clip->length() > kMusic) return;
  sounds_.push_back({Now(), path, tone.pitch, tone.gain, tone.loop});
  auto [clip, fresh] = clips_.try_emplace(path);
  if (!fresh) return;
  std::vector<Samples> channels = SamplesOf(*tone.clip);
  clip->second.seconds = std::clamp(tone.clip->length(), kBlink, kGlance);
  clip->second.thirds = Within(channels, 0, clip->second.seconds);
  if (float lost = LostOnTelephone(channels); lost > kMostLost)
    warnings_.Add("phone " + Family(path), Now(), lost,
                  Log::Join("a phone can't play ", path, ": ", std::lround(lost),
                            " LU of it lie below 350 Hz"));
}

// A landing and the letter that lands are one act, and so is all that the board says of a letter.
bool Footage::IsOneAct(const Sounding& one, const Sounding& other) {
  bool on_board = one.clip.starts_with("board/") && other.clip.starts_with("board/");
  return !other.loop &&
         std::abs(one.moment.time - other.moment.time) < (on_board ? kGlance : kOneAct);
}

// How far the strongest third of an act stands above all that is heard beside it. One that comes
// again may drown now and then, but not three times out of four.
void Footage::FindUnheard(const std::vector<Samples>& sound) {
  std::map<std::string, std::vector<std::pair<float, Moment>>> families;
  for (const Sounding& one : sounds_) {
    if (one.loop || one.gain < kFar || kEdge.contains(one.clip.substr(0, one.clip.find('/'))))
      continue;
    const Clip& clip = clips_[one.clip];
    size_t strongest = std::ranges::max_element(clip.thirds) - clip.thirds.begin();
    float began = static_cast<float>(one.moment.time) - Walkthrough::kTick;
    float all = Within(sound, began, clip.seconds)[strongest];
    float own = 0;
    for (const Sounding& other : sounds_)
      if (IsOneAct(one, other)) own += clips_[other.clip].thirds[strongest] * Square(other.gain);
    float beside = std::max(all - own, 0.01f * all) + 1e-9f;
    families[Family(one.clip)].emplace_back(10 * std::log10(own / beside), one.moment);
  }
  for (auto& [family, times] : families) {
    std::ranges::sort(times, std::greater(), [](const auto& time) { return time.first; });
    auto [above, moment] = times[times.size() / 4];
    if (long below = std::lround(-above); below > 0)
      warnings_.Add("unheard " + family, moment, 0,
                    Log::Join("nobody hears ", family, ": it lies ", below,
                              " dB below what sounds beside it"));
  }
}

void Footage::FindRepetitions() {
  std::map<std::string, std::pair<Sounding, int>> rows;  // by family: the last one, how often
  for (const Sounding& one : sounds_) {
    auto& [last, times] = rows[Family(one.clip)];
    bool again = last.clip == one.clip && one.moment.time - last.moment.time < kPause &&
                 std::abs(last.pitch - one.pitch) < kSamePitch;
    times = again ? times + 1 : 1;
    last = one;
    if (times >= kOverAndOver)
      warnings_.Add("again " + Family(one.clip), one.moment, static_cast<float>(times),
                    Log::Join(one.clip, " sounds ", times, " times running, always the same"));
  }
}

void Footage::JudgeSound(const std::vector<Samples>& sound, const Hearing& heard,
                         const std::string& place) {
  if (heard.powers.empty()) return;
  Moment whole{heard.seconds()}, peak{heard.peak_at};
  float loudness = heard.Loudness(), aim = AimOf(place);
  if (std::abs(loudness - aim) > kOffAim)
    warnings_.Add("loudness", whole, 0,
                  Log::Join("the whole is ", std::lround(std::abs(loudness - aim)), " LU too ",
                            loudness > aim ? "loud" : "quiet", " (", std::lround(loudness),
                            " LUFS; the aim is ", aim, ")"));
  if (Tenths(heard.peak) > kHighestPeak)
    warnings_.Add("peak", peak, 0,
                  Log::Join("a peak of ", Tenths(heard.peak), " dB: too many sounds at once"));
  FindRepetitions();
  FindUnheard(sound);
}
