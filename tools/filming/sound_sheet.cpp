/*
 * Draws a sound as one picture: its spectrum above, curves of its loudness below, and a scale of
 * seconds at the foot, all along the same time axis. DrawSound sets up the mappings from time,
 * frequency and loudness to pixels, lets DrawSpectrum paint the ground, and then lays guides,
 * curves and the caller's sentences over it. The frequency scale exists twice, as `bin` from row
 * to frequency and as `row` the other way, and the two must stay inverse to each other.
 */
#include "tools/filming/sound_sheet.h"

#include <algorithm>

#include "engine/log.h"

namespace {

constexpr int kLeft = 46, kWidth = 1490, kHeight = 380, kCurve = 150, kText = 40;  // pixels
constexpr float kLowest = 40, kHighest = 16000, kQuiet = -95, kLoud = -25;         // Hz, decibels
constexpr float kTop = -8, kBottom = -56;                                          // LUFS
constexpr float kShort = 5;                                                        // seconds

// From night over embers to paper.
Color Glow(float share) {
  constexpr vec3 kSteps[] = {{0.02f, 0.02f, 0.06f},
                             {0.3f, 0.08f, 0.4f},
                             {0.8f, 0.25f, 0.3f},
                             {0.98f, 0.65f, 0.25f},
                             {1, 0.98f, 0.85f}};
  // The 1.001 keeps the index within the table: a share of 1 gives 3.999, so `first` is 3 and its
  // neighbour 4, the last of the five.
  float step = Clamp01(share) * (std::size(kSteps) - 1.001f);
  int first = static_cast<int>(step);
  vec3 color = glm::mix(kSteps[first], kSteps[first + 1], step - static_cast<float>(first));
  return {color.r, color.g, color.b, 1};
}

void DrawSpectrum(const Hearing& heard, Sheet& sheet) {
  const int piece = heard.seconds() < kShort ? 1024 : 4096;  // samples
  // Half a piece of silence in front puts the middle of each window on the moment of its column;
  // the silence behind lets the last windows read past the end.
  Samples padded(piece / 2);
  padded.insert(padded.end(), heard.mono.begin(), heard.mono.end());
  padded.resize(padded.size() + piece);
  // Rows divide the range by equal ratios, as octaves do: row 0 is 16000 Hz, row 190 of 380 is 800
  // Hz.
  auto bin = [&](int y) {
    float frequency = kHighest * std::pow(kLowest / kHighest, static_cast<float>(y) / kHeight);
    return frequency * static_cast<float>(piece) / kRate;
  };
  for (int x = 0; x < kWidth; ++x) {
    std::vector<float> strengths =
        Spectrum(&padded[heard.mono.size() * static_cast<size_t>(x) / kWidth], piece);
    for (int y = 0; y < kHeight; ++y) {
      // A low row can be narrower than one bin and still needs one; a high row spans several, and
      // the strongest counts, so that a thin tone isn't lost.
      int low = static_cast<int>(bin(y + 1)), high = std::max(low + 1, static_cast<int>(bin(y)));
      float most = *std::max_element(&strengths[low], &strengths[high]);
      // The addend holds silence at -140 dB, where the logarithm would otherwise be infinite.
      float decibels = 20 * std::log10(most + 1e-7f);
      sheet.Fill(kLeft + x, kText + y, 1, 1, Glow((decibels - kQuiet) / (kLoud - kQuiet)));
    }
  }
}

}  // namespace

Sheet DrawSound(const Hearing& heard, const std::vector<std::pair<double, std::string>>& lines) {
  Sheet sheet(kLeft + kWidth, kText + kHeight + kCurve + 24);
  auto second = [&](int x) { return heard.seconds() * static_cast<float>(x) / kWidth; };
  auto column = [&](double time) {
    return kLeft + static_cast<int>(time / heard.seconds() * kWidth);
  };
  auto row = [&](float frequency) {
    return kText + static_cast<int>(kHeight * std::log(kHighest / frequency) /
                                    std::log(kHighest / kLowest));
  };
  DrawSpectrum(heard, sheet);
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
    sheet.Fill(kLeft, level(lufs), kWidth, 1, {1, 1, 1, 0.15f});
    sheet.Write(Log::Join(lufs), 8, level(lufs) - 9, 12);
  }
  // A faint curve follows quick changes, a strong one over it the longer mean; in a brief sound
  // both windows shrink, or they would flatten it.
  bool brief = heard.seconds() < kShort;
  for (auto [window, color] :
       {std::pair(brief ? 0.02f : 0.4f, Color{1, 1, 1, 0.3f}), {brief ? 0.1f : 3, Sheet::kText}})
    for (int x = 1; x < kWidth; ++x)
      sheet.Line({kLeft + x - 1, level(heard.LoudnessAt(second(x - 1), window))},
                 {kLeft + x, level(heard.LoudnessAt(second(x), window))}, color);
  constexpr double kSteps[] = {0.1, 0.5, 1, 5, 10, 30};
  // Takes the finest step that gives fewer than 25 labels: 60 s gets one every 5 s. The last step
  // is accepted in any case, so there is always one to dereference.
  double step = *std::ranges::find_if(kSteps, [&](double step) {
    return heard.seconds() / step < 25 || step == kSteps[std::size(kSteps) - 1];
  });
  for (int i = 0; i * step < heard.seconds(); ++i)
    sheet.Write(Log::Join(i * step), column(i * step), curve + kCurve + 2, 12, Sheet::kDim);

  // What happens, on two lines, so that short sentences don't lie upon each other.
  int free[2] = {};
  for (const auto& [time, line] : lines) {
    // `free` holds where each of the two lines of text ends. If both are still taken at x, the
    // sentence is left out and just its mark is drawn.
    int x = column(time), at = free[0] <= x ? 0 : 1;
    sheet.Fill(x, kText - 6, 1, kHeight + 6, {1, 1, 1, 0.25f});
    if (free[at] <= x)
      free[at] = x + 12 + sheet.Write(line, x + 3, 2 + 17 * at, 12, Sheet::kText, 240);
  }
  auto tenths = [](float value) { return std::lround(value * 10) / 10.0; };
  sheet.Write(Log::Join(tenths(heard.Loudness()), " LUFS, peak ", tenths(heard.peak), " dB"),
              kLeft + kWidth - 190, curve + 4, 14);
  return sheet;
}
