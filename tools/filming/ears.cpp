/*
 * Measures loudness much as ITU-R BS.1770 does: samples pass two filters that imitate the ear, and
 * their squares are averaged. Hearing::Of does this once for a file and keeps one mean power per
 * tick, from which Loudness and LoudnessAt then work without the samples. LostOnPhones weighs a
 * clip twice, whole and without its low tones, and compares the two. Spectrum stands apart from
 * this and is a plain Fourier transform.
 */
#include "tools/filming/ears.h"

#include <sndfile.h>

#include <algorithm>
#include <complex>
#include <numbers>

#include "engine/log.h"
#include "engine/sound/audio_clip.h"

namespace {

constexpr float kSilence = -70, kQuieter = 10;  // LUFS, and LU below the mean: neither counts
constexpr double kPhonesBegin = 350;            // Hz

// A filter of the second order.
struct Filter {
  double b0, b1, b2, a1, a2;
  double x1 = 0, x2 = 0, y1 = 0, y2 = 0;

  // The result depends on the two samples before, so samples must come in order and each channel
  // needs a filter of its own.
  double operator()(double x) {
    double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
    x2 = std::exchange(x1, x);
    y2 = std::exchange(y1, y);
    return y;
  }
};

// The tangent makes up for the way a digital filter squeezes high frequencies, so that the corner
// lands where it is asked for. The frequency must stay below half the rate.
double Bend(double frequency, int rate) { return std::tan(std::numbers::pi * frequency / rate); }

Filter HighPass(double frequency, double quality, int rate) {
  double k = Bend(frequency, rate), whole = 1 + k / quality + k * k;
  return {1 / whole, -2 / whole, 1 / whole, 2 * (k * k - 1) / whole,
          (1 - k / quality + k * k) / whole};
}

// A head stands in the way of high tones and sends them on louder.
Filter Head(int rate) {
  // Low tones pass unchanged, while high ones gain 4 dB, a factor of about 1.58.
  double k = Bend(1681.97, rate), quality = 0.70718, high = std::pow(10, 4.0 / 20);
  double middle = std::pow(high, 0.49967), whole = 1 + k / quality + k * k;
  return {(high + middle * k / quality + k * k) / whole, 2 * (k * k - high) / whole,
          (high - middle * k / quality + k * k) / whole, 2 * (k * k - 1) / whole,
          (1 - k / quality + k * k) / whole};
}

struct Ear {
  Filter head, low;
  explicit Ear(int rate) : head(Head(rate)), low(HighPass(38.135, 0.50033, rate)) {}
  double operator()(double x) { return low(head(x)); }
};

// The tiny addend keeps the logarithm finite: silence comes out at about -120.7, well below
// kSilence.
float Lufs(double power) { return static_cast<float>(-0.691 + 10 * std::log10(power + 1e-12)); }

// Averages powers, not decibels, and leaves out those at or below the limit. If none remain it
// gives 0, which Lufs can take.
double Mean(const std::vector<double>& powers, float least) {
  double sum = 0;
  int count = 0;
  for (double power : powers)
    if (Lufs(power) > least) sum += power, ++count;
  return count ? sum / count : 0;
}

}  // namespace

Hearing Hearing::Of(const std::string& wav) {
  Hearing heard;
  SF_INFO info{};
  SNDFILE* file = sf_open(wav.c_str(), SFM_READ, &info);
  // The caller gets an empty Hearing, to be known by its lack of powers.
  if (!file) return Log::Error(wav, ": ", sf_strerror(nullptr)), heard;
  std::vector<float> samples(info.frames * info.channels);
  sf_readf_float(file, samples.data(), info.frames);
  sf_close(file);
  heard.rate = info.samplerate;
  std::vector<Ear> ears(info.channels, Ear(info.samplerate));
  int tick = std::lround(kTick * static_cast<float>(info.samplerate));
  double power = 0;
  float highest = 0;
  for (sf_count_t i = 0; i < info.frames; ++i) {
    float mixed = 0;
    for (int channel = 0; channel < info.channels; ++channel) {
      float sample = samples[i * info.channels + channel];
      double weighted = ears[channel](sample);
      // Channels are added up, not averaged: the same sound on two channels counts 3 LU more than
      // on one.
      power += weighted * weighted;
      mixed += sample / static_cast<float>(info.channels);
      if (std::abs(sample) <= highest) continue;
      highest = std::abs(sample);
      heard.peak_at = static_cast<float>(i) / static_cast<float>(info.samplerate);
    }
    heard.mono.push_back(mixed);
    // At 48000 Hz a tick is 4800 frames. What is left at the end and fills no tick is dropped from
    // the powers, though not from mono or the peak.
    if ((i + 1) % tick == 0)
      heard.powers.push_back(static_cast<float>(std::exchange(power, 0) / tick));
  }
  heard.peak = 20 * std::log10(highest + 1e-6f);
  return heard;
}

float Hearing::Loudness() const {
  // Blocks of 0.4 s begin at every tick and overlap: 10 ticks give 7 blocks, fewer than 4 give
  // none.
  constexpr size_t kBlock = 4;  // ticks
  std::vector<double> blocks;
  for (size_t i = 0; i + kBlock <= powers.size(); ++i) {
    double sum = 0;
    for (size_t k = 0; k < kBlock; ++k) sum += powers[i + k];
    blocks.push_back(sum / kBlock);
  }
  // Two passes: the inner mean leaves out silence, the outer one also what is 10 LU or more below
  // that mean. If the first gives -20, blocks at or below -30 no longer count, so pauses don't
  // make the whole seem quiet.
  return Lufs(Mean(blocks, Lufs(Mean(blocks, kSilence)) - kQuieter));
}

float Hearing::LoudnessAt(float second, float window) const {
  int from = std::max(0, static_cast<int>((second - window / 2) / kTick));
  int to =
      std::min(static_cast<int>(powers.size()), static_cast<int>((second + window / 2) / kTick));
  double sum = 0;
  for (int i = from; i < to; ++i) sum += powers[i];
  return Lufs(sum / std::max(1, to - from));
}

float LostOnPhones(const AudioClip& clip) {
  Ear ear(clip.rate());
  // These two qualities make a Butterworth filter of the fourth order out of two of the second,
  // which falls by 24 dB an octave below its corner.
  Filter first = HighPass(kPhonesBegin, 0.5412, clip.rate()),
         second = HighPass(kPhonesBegin, 1.3066, clip.rate());
  double all = 0, left = 0;
  std::vector<short> samples = clip.Read();
  for (size_t i = 0; i < samples.size(); i += clip.channels()) {
    double weighted = ear(samples[i] / 32768.0), rest = second(first(weighted));
    all += weighted * weighted;
    left += rest * rest;
  }
  // A tenth of the power left is a loss of 10 LU. The addends make silence a loss of 0 instead of
  // a division by zero.
  return static_cast<float>(10 * std::log10((all + 1e-9) / (left + 1e-9)));
}

// The count must be a power of two, since the halves are halved down to single samples.
std::vector<float> Spectrum(const float* samples, int count) {
  constexpr float kTurn = 2 * std::numbers::pi_v<float>;
  std::vector<std::complex<float>> row(count);
  for (int i = 0, back = 0; i < count; ++i) {
    float place = static_cast<float>(i) / static_cast<float>(count);
    // The window fades both ends to zero, so that a tone cut off in mid-swing doesn't smear over
    // all frequencies.
    row[back] = samples[i] * (0.5f - 0.5f * std::cos(kTurn * place));
    // With a count of 8 the places run 0, 4, 2, 6 and so on, the order in which the passes below
    // can work in place.
    int bit = count / 2;  // counts on with its bits in reverse order
    for (; bit && (back & bit); bit /= 2) back ^= bit;
    back |= bit;
  }
  for (int length = 2; length <= count; length *= 2) {
    std::complex<float> step = std::polar(1.0f, -kTurn / static_cast<float>(length));
    for (int from = 0; from < count; from += length) {
      std::complex<float> turn = 1;
      for (int i = from; i < from + length / 2; ++i, turn *= step) {
        std::complex<float> other = row[i + length / 2] * turn;
        row[i + length / 2] = row[i] - other;
        row[i] += other;
      }
    }
  }
  std::vector<float> strengths(count / 2);
  for (int i = 0; i < count / 2; ++i)
    strengths[i] = std::abs(row[i]) / (static_cast<float>(count) / 4);
  return strengths;
}
