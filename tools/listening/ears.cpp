/*
 * Measures sounds: loudness as ears weigh it, peak, spectrum, and power by thirds of an octave.
 * Hearing runs each channel through an Ear once and keeps the power of every hundredth of a
 * second, from which Loudness and LoudnessAt are worked out later without touching the samples
 * again. LostOnTelephone compares two such hearings, and ThirdsOf adds up many calls of Spectrum.
 */
#include "tools/listening/ears.h"

#include <sndfile.h>

#include <algorithm>
#include <complex>

#include "engine/log.h"

namespace {

constexpr float kSilence = -70, kQuieter = 10;  // LUFS, and LU below the mean: neither counts
constexpr float kTelephonesBegin = 350;         // Hz
// Hearing has a kTick of its own, in seconds, which hides this one inside its methods; hence the
// `::`. Both are a hundredth of a second and must change together.
constexpr int kTick = kRate / 100;              // samples

// A head stands in the way of high tones and sends them on louder; low ones are hardly heard.
class Ear {
 public:
  Ear() {
    high_.Tune(1682);
    middle_.Tune(1682);
    floor_.Tune(38.1f, 2.54f);
  }
  float Pass(float in) {
    // The sound itself plus a share of its high and middle tones makes a shelf: the highest come
    // out near 1.585 times as strong, about 4 dB.
    float head =
        in + 0.585f * high_.Pass(in, Filter::High) + 0.259f * middle_.Pass(in, Filter::Band);
    return floor_.Pass(head, Filter::High);
  }

 private:
  Filter high_, middle_, floor_;
};

// The addend keeps the result finite: no power at all gives about -120.7.
float Lufs(double power) { return static_cast<float>(-0.691 + 10 * std::log10(power + 1e-12)); }

// Averages powers, not decibels, over the blocks louder than `least`; 0 if there are none.
double Mean(const std::vector<double>& powers, float least) {
  double sum = 0;
  int count = 0;
  for (double power : powers)
    if (Lufs(power) > least) sum += power, ++count;
  return count ? sum / count : 0;
}

}  // namespace

Hearing::Hearing(const std::vector<Samples>& channels) {
  size_t length = channels.empty() ? 0 : channels[0].size();
  mono.resize(length);
  powers.resize((length + ::kTick - 1) / ::kTick);
  float highest = 0;
  for (const Samples& channel : channels) {
    // The filters remember what went before, so each channel needs a fresh Ear.
    Ear ear;
    for (size_t i = 0; i < length; ++i) {
      float sample = channel[i], heard = ear.Pass(sample);
      // Channels add up here, while `mono` takes their mean. A last tick that isn't full is still
      // divided by a whole one, as if silence followed.
      powers[i / ::kTick] += heard * heard / ::kTick;
      mono[i] += sample / static_cast<float>(channels.size());
      if (std::abs(sample) <= highest) continue;
      highest = std::abs(sample);
      peak_at = static_cast<float>(i) / kRate;
    }
  }
  peak = 20 * std::log10(highest + 1e-6f);
}

float Hearing::Loudness() const {
  constexpr size_t kBlock = 40, kStep = 10;  // ticks
  std::vector<double> blocks;
  // Blocks of 0.4 s begin every 0.1 s. A sound shorter than that still gets its one block, filled
  // up with silence.
  for (size_t i = 0; i == 0 || i + kBlock <= powers.size(); i += kStep) {
    double sum = 0;
    for (size_t k = i; k < std::min(i + kBlock, powers.size()); ++k) sum += powers[k];
    blocks.push_back(sum / kBlock);
  }
  // Two gates: the mean of what is above -70 LUFS sets the bar, and what lies more than 10 below
  // that mean is left out too. If nothing passes the first, the bar falls to about -131 and all
  // blocks count.
  return Lufs(Mean(blocks, Lufs(Mean(blocks, kSilence)) - kQuieter));
}

float Hearing::LoudnessAt(float second, float window) const {
  int from = std::max(0, static_cast<int>((second - window / 2) / kTick));
  int to =
      std::min(static_cast<int>(powers.size()), static_cast<int>((second + window / 2) / kTick));
  double sum = 0;
  for (int i = from; i < to; ++i) sum += powers[i];
  // At the edges the window is cut, and the mean is of the ticks that remain.
  return Lufs(sum / std::max(1, to - from));
}

std::vector<Samples> ReadSound(const std::string& file) {
  SF_INFO info{};
  SNDFILE* sound = sf_open(file.c_str(), SFM_READ, &info);
  if (!sound) return Log::Error(file, ": ", sf_strerror(nullptr)), std::vector<Samples>();
  Samples samples(info.frames * info.channels);
  sf_readf_float(sound, samples.data(), info.frames);
  sf_close(sound);
  std::vector<Samples> channels(info.channels, Samples(info.frames));
  // Samples lie interleaved: in stereo, number 5 is frame 2 of channel 1.
  for (size_t i = 0; i < samples.size(); ++i)
    channels[i % info.channels][i / info.channels] = samples[i];
  return channels;
}

float LostOnTelephone(const std::vector<Samples>& channels) {
  std::vector<Samples> left = channels;
  for (Samples& channel : left) {
    // Two filters in a row cut more steeply than one.
    Filter cone[2];
    for (Filter& part : cone) {
      part.Tune(kTelephonesBegin);
      for (float& sample : channel) sample = part.Pass(sample, Filter::High);
    }
  }
  return Hearing(channels).Loudness() - Hearing(left).Loudness();
}

std::vector<float> Spectrum(const float* samples, int count) {
  std::vector<std::complex<float>> row(count);
  for (int i = 0, back = 0; i < count; ++i) {
    float place = static_cast<float>(i) / static_cast<float>(count);
    row[back] = samples[i] * (0.5f - 0.5f * std::cos(2 * kPi * place));
    // Adds one from the top bit down: for a count of 8, `back` runs 0, 4, 2, 6, 1, 5, 3, 7. The
    // merging below needs this order, and a power of two.
    int bit = count / 2;  // counts on with its bits in reverse order
    for (; bit && (back & bit); bit /= 2) back ^= bit;
    back |= bit;
  }
  // Merges spectra of half the length in pairs, until one of full length is left.
  for (int length = 2; length <= count; length *= 2) {
    std::complex<float> step = std::polar(1.0f, -2 * kPi / static_cast<float>(length));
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

Thirds ThirdsOf(const float* samples, size_t count) {
  constexpr size_t kPiece = 4096;
  constexpr float kLowest = 44.2f;
  Thirds thirds{};
  Samples padded(kPiece / 2);  // a stroke is brightest in its first moment, which counts as well
  padded.insert(padded.end(), samples, samples + count);
  padded.resize(padded.size() + kPiece);
  for (size_t from = 0; from < count + kPiece / 2; from += kPiece / 2) {
    std::vector<float> strengths = Spectrum(&padded[from], kPiece);
    // Starts at 1, since bin 0 has no logarithm. 1000 Hz gives 13.5 and falls into third 13.
    for (size_t i = 1; i < strengths.size(); ++i) {
      float third = 3 * std::log2(static_cast<float>(i) * kRate / kPiece / kLowest);
      if (third >= 0 && third < thirds.size())
        thirds[static_cast<size_t>(third)] += strengths[i] * strengths[i];
    }
  }
  return thirds;
}
