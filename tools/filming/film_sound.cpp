// What is heard in a film.
#include <algorithm>

#include "engine/log.h"
#include "engine/sound/audio_clip.h"
#include "engine/sound/voices.h"
#include "engine/time/time.h"
#include "tools/filming/film.h"
#include "tools/filming/sheet.h"

namespace {

constexpr float kAim = -20, kOffAim = 3, kHighestPeak = -1;  // LUFS, LU, decibels
constexpr float kMostLost = 8;                               // LU, on a phone
constexpr float kMusic = 10;                                 // seconds: so long is no sound
constexpr int kOverAndOver = 5;                              // times in a row
constexpr double kPause = 2;                                 // seconds that end such a row
constexpr float kSamePitch = 0.01f;

// Takes of one sound differ by a number at their end: "steps/grass_3".
std::string Family(const std::string& clip) {
  size_t end = clip.find_last_not_of("0123456789");
  return end != clip.npos && clip[end] == '_' ? clip.substr(0, end) : clip;
}

double Tenths(float value) { return std::lround(value * 10) / 10.0; }

// From night over embers to paper.
Color Glow(float share) {
  constexpr vec3 kSteps[] = {{0.02f, 0.02f, 0.06f},
                             {0.3f, 0.08f, 0.4f},
                             {0.8f, 0.25f, 0.3f},
                             {0.98f, 0.65f, 0.25f},
                             {1, 0.98f, 0.85f}};
  float step = Clamp01(share) * (std::size(kSteps) - 1.001f);
  int first = static_cast<int>(step);
  vec3 color = glm::mix(kSteps[first], kSteps[first + 1], step - static_cast<float>(first));
  return {color.r, color.g, color.b, 1};
}

}  // namespace

void Film::Hear(const Tone& tone) {
  const std::string& clip = tone.clip->path();
  if (tone.clip->length() > kMusic) return;
  sounds_.push_back({Now(), clip, tone.pitch});
  if (!known_sounds_.insert(clip).second) return;
  if (float lost = LostOnPhones(*tone.clip); lost > kMostLost)
    warnings_.Add("phone " + Family(clip), Now(), lost,
                  Log::Join("a phone can't play ", clip, ": ", std::lround(lost),
                            " LU of it lie below 350 Hz"));
}

void Film::FindRepetitions() {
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

void Film::JudgeSound(const Hearing& heard) {
  if (heard.powers.empty()) return;
  Moment whole{heard.seconds()}, peak{heard.peak_at};
  float loudness = heard.Loudness();
  if (std::abs(loudness - kAim) > kOffAim)
    warnings_.Add("loudness", whole, 0,
                  Log::Join("the whole is ", std::lround(std::abs(loudness - kAim)), " LU too ",
                            loudness > kAim ? "loud" : "quiet", " (", std::lround(loudness),
                            " LUFS; the aim is ", kAim, ")"));
  if (Tenths(heard.peak) > kHighestPeak)
    warnings_.Add("peak", peak, 0,
                  Log::Join("a peak of ", Tenths(heard.peak), " dB: too many sounds at once"));
  FindRepetitions();
}

// All frequencies over the time, the loudness below them, and what he does.
void Film::SaveSound(const Hearing& heard) const {
  constexpr int kLeft = 46, kWidth = 1490, kHeight = 380, kCurve = 150, kText = 40, kPiece = 4096;
  constexpr float kLowest = 40, kHighest = 16000, kQuiet = -95, kLoud = -25;  // Hz, decibels
  constexpr float kTop = -8, kBottom = -56;                                   // LUFS
  if (heard.seconds() < 1) return;
  Sheet sheet(kLeft + kWidth, kText + kHeight + kCurve + 24);
  auto second = [&](int x) { return heard.seconds() * static_cast<float>(x) / kWidth; };
  auto column = [&](double time) {
    return kLeft + static_cast<int>(time / heard.seconds() * kWidth);
  };
  auto row = [&](float frequency) {
    return kText + static_cast<int>(kHeight * std::log(kHighest / frequency) /
                                    std::log(kHighest / kLowest));
  };
  for (int x = 0; x < kWidth; ++x) {
    auto from = static_cast<long>(second(x) * static_cast<float>(heard.rate)) - kPiece / 2;
    from = std::clamp<long>(from, 0, static_cast<long>(heard.mono.size()) - kPiece);
    std::vector<float> strengths = Spectrum(&heard.mono[from], kPiece);
    for (int y = 0; y < kHeight; ++y) {
      auto bin = [&](int y) {
        float frequency = kHighest * std::pow(kLowest / kHighest, static_cast<float>(y) / kHeight);
        return frequency * kPiece / static_cast<float>(heard.rate);
      };
      int low = static_cast<int>(bin(y + 1)), high = std::max(low + 1, static_cast<int>(bin(y)));
      float most = *std::max_element(&strengths[low], &strengths[high]);
      float decibels = 20 * std::log10(most + 1e-7f);
      sheet.Fill(kLeft + x, kText + y, 1, 1, Glow((decibels - kQuiet) / (kLoud - kQuiet)));
    }
  }
  for (int frequency : {50, 100, 200, 350, 1000, 2000, 5000, 10000})
    sheet.Write(std::to_string(frequency), 4, row(static_cast<float>(frequency)) - 9, 12);
  int phone = row(350);
  sheet.Fill(kLeft, phone, kWidth, 1, {1, 1, 1, 0.35f});
  sheet.Write("phones begin here", kLeft + 6, phone - 17, 12, {1, 1, 1, 0.6f});

  int curve = kText + kHeight + 4;
  auto level = [&](float lufs) {
    return curve + static_cast<int>(kCurve * Clamp01((kTop - lufs) / (kTop - kBottom)));
  };
  for (float lufs : {-10.0f, -20.0f, -30.0f, -40.0f, -50.0f}) {
    sheet.Fill(kLeft, level(lufs), kWidth, 1, lufs == kAim ? Sheet::kDim : Color{1, 1, 1, 0.15f});
    sheet.Write(Log::Join(lufs), 8, level(lufs) - 9, 12);
  }
  for (auto [window, color] : {std::pair(0.4f, Color{1, 1, 1, 0.3f}), {3.0f, Sheet::kText}})
    for (int x = 1; x < kWidth; ++x)
      sheet.Line({kLeft + x - 1, level(heard.LoudnessAt(second(x - 1), window))},
                 {kLeft + x, level(heard.LoudnessAt(second(x), window))}, color);
  const int every = heard.seconds() > 60 ? 10 : 5;
  for (int time = 0; time < heard.seconds(); time += every)
    sheet.Write(std::to_string(time), column(time), curve + kCurve + 2, 12, Sheet::kDim);

  // What he does, on two lines, so that short sentences don't lie upon each other.
  int free[2] = {};
  for (const auto& [time, line] : lines_) {
    int x = column(time), at = free[0] <= x ? 0 : 1;
    sheet.Fill(x, kText - 6, 1, kHeight + 6, {1, 1, 1, 0.25f});
    if (free[at] <= x)
      free[at] = x + 12 + sheet.Write(line, x + 3, 2 + 17 * at, 12, Sheet::kText, 240);
  }
  sheet.Write(Log::Join(Tenths(heard.Loudness()), " LUFS, peak ", Tenths(heard.peak), " dB"),
              kLeft + kWidth - 190, curve + 4, 14);
  sheet.Save(folder_ + "/sound.png");
}
