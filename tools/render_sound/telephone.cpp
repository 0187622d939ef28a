/*
 * Measures a sound's loudness twice, once as it is and once through two high-pass filters in a
 * row, and returns the difference. Weighted samples become the power of short steps, these become
 * overlapping blocks, and only the louder blocks enter the mean.
 */
#include "tools/render_sound/telephone.h"

#include <algorithm>
#include <cmath>

#include "tools/render_sound/filters.h"

namespace {

constexpr float kDeepest = 350;
constexpr size_t kStep = kRate / 10, kSteps = 4;     // of a block, samples
constexpr double kSilent = -70, kBelowOthers = -10;  // blocks that don't count, in LU

class Weight {
 public:
  Weight(double in0, double in1, double in2, double out1, double out2)
      : in0_(in0), in1_(in1), in2_(in2), out1_(out1), out2_(out2) {}
  double Pass(double in) {
    double out = in0_ * in + state1_;
    // Needs the old state2_, so it must run before the next line.
    state1_ = in1_ * in - out1_ * out + state2_;
    state2_ = in2_ * in - out2_ * out;
    return out;
  }

 private:
  double in0_, in1_, in2_, out1_, out2_, state1_ = 0, state2_ = 0;
};

// The tiny addend keeps the logarithm finite: zero power gives about -200.7.
double Units(double power) { return 10 * std::log10(power + 1e-20) - 0.691; }

double Mean(const std::vector<double>& powers, double least) {
  double sum = 0, count = 0;
  for (double power : powers)
    if (Units(power) > least) sum += power, ++count;
  return count > 0 ? sum / count : 0;
}

double LoudnessOf(const std::vector<Samples>& channels, bool telephone) {
  // The first channel sets the size, so no other may be longer.
  std::vector<double> steps(channels[0].size() / kStep + 1);
  for (const Samples& channel : channels) {
    // The head catches high pitches, and the ear cares little for the lowest.
    Weight head(1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241,
                0.73248077421585);
    Weight ear(1, -2, 1, -1.99004745483398, 0.99007225036621);
    Filter cone[2];
    for (Filter& part : cone) part.Tune(kDeepest);
    for (size_t i = 0; i < channel.size(); ++i) {
      float sample = channel[i];
      if (telephone)
        for (Filter& part : cone) sample = part.Pass(sample, Filter::High);
      double heard = ear.Pass(head.Pass(sample));
      steps[i / kStep] += heard * heard / kStep;
    }
  }
  std::vector<double> blocks;
  // Neighbouring blocks share three steps. With fewer than four steps there is still one block,
  // the missing ones counting as silence.
  for (size_t i = 0; i == 0 || i + kSteps <= steps.size(); ++i) {
    double sum = 0;
    for (size_t j = i; j < std::min(i + kSteps, steps.size()); ++j) sum += steps[j];
    blocks.push_back(sum / kSteps);
  }
  // If the blocks above -70 average -20, only those above -30 count. In silence the inner mean is
  // 0 and the limit stays at -70.
  return Units(Mean(blocks, std::max(kSilent, Units(Mean(blocks, kSilent)) + kBelowOthers)));
}

}  // namespace

double LostOnTelephone(const std::vector<Samples>& channels) {
  return LoudnessOf(channels, false) - LoudnessOf(channels, true);
}
