// What is heard in a film.
#include <algorithm>

#include "engine/log.h"
#include "engine/sound/audio_clip.h"
#include "engine/sound/voices.h"
#include "engine/time/time.h"
#include "tools/filming/film.h"

namespace {

constexpr float kAim = -20, kOffAim = 3, kHighestPeak = -1;  // LUFS, LU, decibels
constexpr float kMostLost = 8;                               // LU, on a phone
constexpr float kMusic = 10;                                 // seconds: so long is no sound
constexpr int kOverAndOver = 5;                              // times in a row
constexpr double kPause = 2;                                 // seconds that end such a row
constexpr float kSamePitch = 0.01f;

// Takes of one sound differ by a number at their end: "steps/grass_3".
std::string Family(const std::string& clip) {
  // Finds the last character that is no digit. Only an underscore there marks a take, so "hit2"
  // keeps its name, as does a name of digits alone.
  size_t end = clip.find_last_not_of("0123456789");
  return end != clip.npos && clip[end] == '_' ? clip.substr(0, end) : clip;
}

std::vector<Samples> SamplesOf(const AudioClip& clip) {
  std::vector<short> both = clip.Read();
  std::vector<Samples> channels(clip.channels());
  // The samples of the channels take turns in the clip, and are brought to the range from -1 to 1.
  for (size_t i = 0; i < both.size(); ++i)
    channels[i % channels.size()].push_back(static_cast<float>(both[i]) / 32768);
  return channels;
}

// Peaks are compared as they are printed: -0.96 becomes -1 and passes, -0.94 becomes -0.9 and is
// too high.
double Tenths(float value) { return std::lround(value * 10) / 10.0; }

}  // namespace

void Film::Hear(const Tone& tone) {
  const std::string& clip = tone.clip->path();
  if (tone.clip->length() > kMusic) return;
  // Every sounding is noted, repeated ones too, since FindRepetitions counts them at the end. Only
  // the check for phones below is done once for each clip.
  sounds_.push_back({Now(), clip, tone.pitch});
  if (!known_sounds_.insert(clip).second) return;
  if (float lost = LostOnTelephone(SamplesOf(*tone.clip)); lost > kMostLost)
    warnings_.Add("phone " + Family(clip), Now(), lost,
                  Log::Join("a phone can't play ", clip, ": ", std::lround(lost),
                            " LU of it lie below 350 Hz"));
}

void Film::FindRepetitions() {
  std::map<std::string, std::pair<Sounding, int>> rows;  // by family: the last one, how often
  for (const Sounding& one : sounds_) {
    // A new family starts with a blank entry that matches no clip, so its count begins at 1.
    auto& [last, times] = rows[Family(one.clip)];
    // The row goes on only with the same take, at nearly the same pitch, within 2 s. When grass_1
    // and grass_2 take turns, each one sets the count of their family back to 1.
    bool again = last.clip == one.clip && one.moment.time - last.moment.time < kPause &&
                 std::abs(last.pitch - one.pitch) < kSamePitch;
    times = again ? times + 1 : 1;
    last = one;
    // From the fifth time on each further one warns again, with a higher count as its badness.
    if (times >= kOverAndOver)
      warnings_.Add("again " + Family(one.clip), one.moment, static_cast<float>(times),
                    Log::Join(one.clip, " sounds ", times, " times running, always the same"));
  }
}

void Film::JudgeSound(const Hearing& heard) {
  // Without a single full tick there is nothing to measure, and repetitions aren't looked for
  // either.
  if (heard.powers.empty()) return;
  Moment whole{heard.seconds()}, peak{heard.peak_at};
  float loudness = heard.Loudness();
  // Between -23 and -17 LUFS all is well. At -24.4 the text says 4 LU too quiet.
  if (std::abs(loudness - kAim) > kOffAim)
    warnings_.Add("loudness", whole, 0,
                  Log::Join("the whole is ", std::lround(std::abs(loudness - kAim)), " LU too ",
                            loudness > kAim ? "loud" : "quiet", " (", std::lround(loudness),
                            " LUFS; the aim is ", kAim, ")"));
  if (Tenths(heard.peak) > kHighestPeak)
    warnings_.Add("peak", peak, 0,
                  Log::Join("a peak of ", Tenths(heard.peak), " dB: too many sounds at once"));
  // This needs the complete list of sounds, so it must wait until the film is over.
  FindRepetitions();
}
