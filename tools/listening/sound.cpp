/*
 * Measures sounds and prints what it finds: plain facts through Tell, doubts through Warn.
 * JudgeLoudness and JudgeSeam take the channels of one sound, the latter as a loop; JudgeSound
 * takes all takes, examines the first in mono for its shape, partials and wobble, and compares the
 * takes if there are several. Each builds its own Hearing and they share no state, so their order
 * matters only for the printed lines. Between the helpers go powers, not amplitudes, and these
 * become decibels only when they are compared or told.
 */
#include <algorithm>
#include <cstdio>

#include "engine/log.h"
#include "tools/listening/judge.h"

namespace {

constexpr float kMayLose = 8;       // LU, on a telephone
constexpr float kHighestPeak = -1;  // decibels
constexpr float kBare = 0.97f;      // of its strength in one partial: nothing built swings so
constexpr float kRings = 0.3f;      // seconds; what is shorter has no tone to judge
constexpr float kWobbles = 0.4f;    // of its loudness: two pitches that beat, and no hand
constexpr float kAlike = 1, kAlikeLoudness = 0.5f;  // decibels between takes

// For powers, hence 10 and not 20: 0.01 gives -20. The tiny addend makes silence -120 dB instead
// of minus infinity.
float Decibels(float power) { return 10 * std::log10(power + 1e-12f); }

std::string Fixed(float value, int digits) {
  char text[32];
  std::snprintf(text, sizeof text, "%.*f", digits, static_cast<double>(value));
  return text;
}

std::string Octaves(const Samples& mono) {
  Thirds thirds = ThirdsOf(mono.data(), mono.size());
  std::array<float, 8> octaves{};
  // Three thirds make an octave, so Thirds may hold no more than 24 bands here.
  for (size_t i = 0; i < thirds.size(); ++i) octaves[i / 3] += thirds[i];
  float most = *std::ranges::max_element(octaves);
  std::string text;
  const char* kNames[] = {"63", "125", "250", "500", "1k", "2k", "4k", "8k"};
  for (size_t i = 0; i < octaves.size(); ++i)
    text += Log::Join(i ? "   " : "", kNames[i], " ", std::lround(Decibels(octaves[i] / most)));
  return text + " dB";
}

// Its power, in steps of so many samples.
std::vector<float> Envelope(const Samples& mono, int step) {
  // One more step takes the samples left over: 100 samples in steps of 40 give three, the last
  // with only 20 samples but still divided by 40.
  std::vector<float> powers(mono.size() / step + 1);
  for (size_t i = 0; i < mono.size(); ++i) powers[i / step] += mono[i] * mono[i] / step;
  return powers;
}

struct Partial {
  float pitch, share, fades;  // Hz; of the whole; seconds until it has lost 20 dB
};

// Adds up the power spectra of overlapping pieces, then takes the highest peak from the sum again
// and again, clearing each one so that the next comes up. The frames stay whole, to tell how each
// partial fades. Silence has no partials.
std::vector<Partial> PartialsOf(const Samples& mono) {
  constexpr int kPiece = 8192, kStep = 2048, kMost = 5;
  constexpr float kLeast = 0.03f, kStandsOut = 8;
  std::vector<std::vector<float>> frames;
  std::vector<float> sum(kPiece / 2);
  Samples padded(kPiece / 2);  // its first moment is there whole
  padded.insert(padded.end(), mono.begin(), mono.end());
  // The last piece begins before mono.size() + kPiece / 2, so with this tail it still ends inside.
  padded.resize(padded.size() + kPiece);
  for (size_t from = 0; from < mono.size() + kPiece / 2; from += kStep) {
    frames.push_back(Spectrum(&padded[from], kPiece));
    // Squares the frame in place as well, so that shares and fading are both reckoned in power.
    for (int i = 0; i < kPiece / 2; ++i) sum[i] += frames.back()[i] *= frames.back()[i];
  }
  float all = 0;
  for (float power : sum) all += power;
  std::vector<Partial> partials;
  // A peak that is no tone uses up a try too, so noise can't keep this going.
  for (int tries = 0; tries < 2 * kMost && std::ssize(partials) < kMost; ++tries) {
    int top = static_cast<int>(std::ranges::max_element(sum) - sum.begin());
    // Both widen with pitch: at bin 200 the lobe reaches 5 bins to each side and its surroundings
    // 28.
    int lobe = 3 + top / 100, around = lobe + 3 + top / 10;
    int from = std::max(0, top - lobe), to = std::min(kPiece / 2, top + lobe + 1);
    auto power = [&](const std::vector<float>& row) {
      float sum = 0;
      for (int i = from; i < to; ++i) sum += row[i];
      return sum;
    };
    float share = power(sum) / all, beside = 0;
    if (share < kLeast) break;
    int first = std::max(0, top - around), last = std::min(kPiece / 2, top + around + 1);
    for (int i = first; i < last; ++i)
      if (i < from || i >= to) beside += sum[i] / static_cast<float>(last - first - (to - from));
    bool tone = sum[top] > kStandsOut * beside;
    float middle = 0;
    // The centre of the lobe's power can lie between bins: two equal ones at 100 and 101 give
    // 100.5, about 589 Hz, where a bin alone is almost 6 Hz wide.
    for (int i = from; i < to; ++i) middle += static_cast<float>(i) * sum[i] / (share * all);
    // After all that reads the lobe from the sum, but before a peak is refused, or the same one
    // would be found again.
    std::fill(sum.begin() + from, sum.begin() + to, 0);
    if (!tone) continue;
    auto loudest = std::ranges::max_element(frames, {}, power);
    // If it never gets 20 dB softer, this is the end, and the time runs to the last frame.
    auto gone = std::find_if(loudest, frames.end(), [&](const auto& frame) {
      return power(frame) < power(*loudest) / 100;
    });
    partials.push_back(
        {middle * kRate / kPiece, share, static_cast<float>(gone - loudest) * kStep / kRate});
  }
  return partials;
}

// How its loudness swings while it lasts, slower than ten times a second.
struct Wobble {
  // The depth goes from 0 to 1; both stay 0 if the sound is too short to tell.
  float depth = 0, rate = 0;
};

Wobble WobbleOf(const std::vector<float>& powers) {  // of each fiftieth of a second
  constexpr int kPerSecond = 50, kLeast = kPerSecond;
  constexpr float kLasts = 0.03f;
  auto top = std::ranges::max_element(powers);
  auto quiet = [&](float power) { return power < kLasts * *top; };
  auto end = std::find_if(top, powers.end(), quiet);
  // Searches backwards from the top; base() then points just behind the quiet step, or to the
  // beginning if there was none.
  auto begin = std::find_if(std::reverse_iterator(top), powers.rend(), quiet).base();
  int count = static_cast<int>(end - begin);
  if (count < kLeast) return {};
  // What is left of its curve, in decibels, once its own rise and fall are taken away.
  std::vector<double> curve;
  for (auto i = begin; i != end; ++i) curve.push_back(Decibels(*i));
  std::vector<std::vector<double>> shapes;
  // A constant, a line, a parabola and a cubic. Each is first freed of the earlier ones, so that
  // taking it from the curve doesn't bring those back.
  for (int power = 0; power < 4; ++power) {
    std::vector<double> shape(count);
    for (int i = 0; i < count; ++i) shape[i] = std::pow(2.0 * i / (count - 1) - 1, power);
    auto take = [&](std::vector<double>& from, const std::vector<double>& other) {
      double both = 0, own = 0;
      for (int i = 0; i < count; ++i) both += from[i] * other[i], own += other[i] * other[i];
      for (int i = 0; i < count; ++i) from[i] -= both / own * other[i];
    };
    for (const std::vector<double>& other : shapes) take(shape, other);
    take(curve, shape);
    shapes.push_back(shape);
  }
  Wobble strongest;
  // The slowest rate swings twice within the stretch: 0.5 a second if it lasts 4 s.
  for (float rate = 2.0f * kPerSecond / static_cast<float>(count); rate < 10; rate += 0.1f) {
    double x = 0, y = 0;
    for (int i = 0; i < count; ++i) {
      double turn = 2 * M_PI * rate * i / kPerSecond;
      x += curve[i] * std::cos(turn);
      y += curve[i] * std::sin(turn);
    }
    // A swing of 3 dB up and down makes the hypotenuse 3 * count / 2, so this is 6 dB from crest
    // to trough: a ratio of 2 in amplitude and a depth of 0.33. The phase doesn't matter.
    float swing = std::pow(10.0f, static_cast<float>(4 * std::hypot(x, y) / count / 20));
    float depth = (swing - 1) / (swing + 1);
    if (depth > strongest.depth) strongest = {depth, rate};
  }
  return strongest;
}

// In decibels, of all that can be heard of them.
float ColourBetween(const Thirds& one, const Thirds& other) {
  constexpr float kHeard = 0.003f;
  float sum = 0, count = 0, most = *std::ranges::max_element(one),
        its_most = *std::ranges::max_element(other);
  for (size_t i = 0; i < one.size(); ++i) {
    // Left out only if it is some 25 dB below the loudest band in both; what one has and the other
    // lacks counts. Each is measured against its own loudest band, so loudness alone makes no
    // difference.
    if (one[i] < kHeard * most && other[i] < kHeard * its_most) continue;
    sum += std::abs(Decibels(one[i] / most) - Decibels(other[i] / its_most));
    ++count;
  }
  return sum / std::max(1.0f, count);
}

// Needs two takes or more, since it divides by the number of pairs; JudgeSound sees to that. Three
// takes make three pairs.
void JudgeTakes(const std::vector<std::vector<Samples>>& takes) {
  std::vector<Thirds> colours;
  std::vector<float> loudness;
  for (const auto& take : takes) {
    colours.push_back(ThirdsOf(take[0].data(), take[0].size()));
    loudness.push_back(Hearing(take).Loudness());
  }
  float colour = 0, loud = 0, pairs = 0;
  for (size_t i = 0; i < takes.size(); ++i)
    for (size_t k = 0; k < i; ++k, ++pairs) {
      colour += ColourBetween(colours[i], colours[k]);
      loud += std::abs(loudness[i] - loudness[k]);
    }
  colour /= pairs, loud /= pairs;
  Tell("takes", Log::Join(takes.size(), ", which differ by ", Fixed(colour, 1),
                          " dB in colour and ", Fixed(loud, 1), " LU in loudness"));
  if (colour < kAlike && loud < kAlikeLoudness) Warn("its takes are all but the same");
}

}  // namespace

void Tell(const std::string& subject, const std::string& text) {
  std::printf("  %-11s%s\n", subject.c_str(), text.c_str());
}
void Warn(const std::string& text) { std::printf("  ! %s\n", text.c_str()); }

std::string Percent(float share) { return Log::Join(std::lround(100 * share), " %"); }

void JudgeLoudness(const std::vector<Samples>& channels) {
  constexpr float kLong = 10, kWindow = 3, kSilent = 20;  // seconds; LU below the whole
  Hearing heard(channels);
  float whole = heard.Loudness(), lost = LostOnTelephone(channels);
  std::string text = Log::Join(Fixed(whole, 1), " LUFS, peak ", Fixed(heard.peak, 1),
                               " dB, on a telephone ", Fixed(-lost, 1), " LU");
  if (heard.seconds() > kLong) {
    float loudest = 0, quietest = 0, silent = 0;
    for (float at = kWindow / 2; at + kWindow / 2 <= heard.seconds(); ++at) {
      // 0 means none yet, which no real moment can be, as they begin at 1.5 s.
      if (!loudest || heard.LoudnessAt(at) > heard.LoudnessAt(loudest)) loudest = at;
      if (!quietest || heard.LoudnessAt(at) < heard.LoudnessAt(quietest)) quietest = at;
      silent += heard.LoudnessAt(at, 1) < whole - kSilent;
    }
    text += Log::Join("; loudest ", std::lround(heard.LoudnessAt(loudest)), " at ",
                      std::lround(loudest), " s, quietest ",
                      std::lround(heard.LoudnessAt(quietest)), " at ", std::lround(quietest), " s");
    if (silent > 0) text += ", silent for " + Percent(silent / (heard.seconds() - kWindow));
  }
  Tell("loudness", text);
  Tell("octaves", Octaves(heard.mono));
  if (heard.peak > kHighestPeak) Warn("its peak is higher than -1 dB");
  if (lost > kMayLose)
    Warn(Log::Join("a telephone can't play it: ", std::lround(lost), " LU lie below 350 Hz"));
}

void JudgeSound(const std::vector<std::vector<Samples>>& takes) {
  constexpr int kMoment = kRate / 500;
  const Samples mono = Hearing(takes[0]).mono;
  std::vector<float> powers = Envelope(mono, kMoment);
  float top = *std::ranges::max_element(powers);
  auto milliseconds = [](auto moments) { return moments * 1000 * kMoment / kRate; };
  // A quarter of the highest power is 6 dB below it; the hundredth further down is 20 dB.
  auto there = std::ranges::find_if(powers, [&](float power) { return power > top / 4; });
  // Sought from the end, so that a gap within the sound doesn't end it. With step 149 as the last,
  // rend() - last is 150, which is 300 ms.
  auto last =
      std::find_if(powers.rbegin(), powers.rend(), [&](float power) { return power > top / 100; });
  Tell("shape", Log::Join("there after ", milliseconds(there - powers.begin()),
                          " ms, 20 dB softer after ", milliseconds(powers.rend() - last), " ms"));
  std::vector<Partial> partials = PartialsOf(mono);
  bool rings = static_cast<float>(powers.rend() - last) * kMoment > kRings * kRate;
  if (rings && !partials.empty()) {
    std::string text;
    for (const Partial& partial : partials)
      text += Log::Join(text.empty() ? "" : ", ", std::lround(partial.pitch), " Hz ",
                        Percent(partial.share), " (", Fixed(partial.fades, 1), " s)");
    Tell("partials", text);
    if (partials[0].share > kBare)
      Warn(Log::Join("a bare sine: ", Percent(partials[0].share), " of it is one partial"));
  }
  // The step must match kPerSecond in WobbleOf, or its rates would be wrong.
  Wobble wobble = WobbleOf(Envelope(mono, kRate / 50));
  if (wobble.depth > 0.1f)
    Tell("wobble",
         Log::Join(Percent(wobble.depth), ", ", Fixed(wobble.rate, 1), " times a second"));
  if (wobble.depth > kWobbles) Warn("it swings like two sines that beat");
  if (takes.size() > 1) JudgeTakes(takes);
}

void JudgeSeam(const std::vector<Samples>& channels) {
  constexpr int kNear = kRate / 20;
  constexpr float kJump = 3, kDrop = 10;  // times the steps beside it; LU
  for (const Samples& channel : channels) {
    size_t length = channel.size();
    // Under a tenth of a second the two stretches would overlap, so nothing is judged, not even
    // the drop.
    if (length < 2 * kNear) return;
    float step = 0;
    for (int i = 1; i < kNear; ++i)
      step = std::max({step, std::abs(channel[i] - channel[i - 1]),
                       std::abs(channel[length - i] - channel[length - i - 1])});
    // Where the loop closes, the last sample meets the first. If the largest step nearby is 0.01,
    // a jump above 0.0301 clicks; the small addend spares loops that are almost silent there.
    if (std::abs(channel[0] - channel.back()) > kJump * step + 1e-4f)
      return Warn("its loop clicks where it begins again");
  }
  Hearing heard(channels);
  // The end less the beginning, so only a loop that begins again softer is warned about, not one
  // that begins louder.
  float drop = heard.LoudnessAt(heard.seconds() - 0.1f, 0.2f) - heard.LoudnessAt(0.1f, 0.2f);
  if (drop > kDrop) Warn(Log::Join("it drops by ", std::lround(drop), " LU where it begins again"));
}
