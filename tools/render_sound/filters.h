// What a sound rings on in, for one channel.
#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "tools/render_sound/filter.h"

// A string or a piece of wood: rings on at its pitches after it was struck.
class Body {
 public:
  void Add(float pitch, float seconds, float gain) { modes_.push_back({pitch, seconds, gain}); }

  // What is heard when this strikes it.
  std::vector<float> Ring(const std::vector<float>& stroke) {
    auto length = [&](const Mode& mode) {  // a little more than until it is called silent
      return stroke.size() + static_cast<size_t>(1.3f * mode.seconds * kRate);
    };
    std::sort(modes_.begin(), modes_.end(),
              [](const Mode& a, const Mode& b) { return a.seconds > b.seconds; });
    std::vector<float> rung(modes_.empty() ? 0 : length(modes_[0]));
    for (size_t i = 0; i < modes_.size(); i += kAtOnce)
      Ring(&modes_[i], std::min(modes_.size() - i, kAtOnce), stroke, length(modes_[i]), rung);
    return rung;
  }

 private:
  struct Mode {
    float pitch, seconds, gain;
  };
  // Each sample of one waits for the last: side by side they take hardly longer than one alone.
  static constexpr size_t kAtOnce = 8;

  static void Ring(const Mode* modes, size_t count, const std::vector<float>& stroke, size_t length,
                   std::vector<float>& rung) {
    double gain[kAtOnce] = {}, back1[kAtOnce] = {}, back2[kAtOnce] = {};
    for (size_t k = 0; k < count; ++k) {
      double turn = 2 * M_PI * modes[k].pitch / kRate;
      double fall = std::pow(0.001, 1 / (modes[k].seconds * kRate));
      gain[k] = modes[k].gain * std::sin(turn);
      back1[k] = 2 * fall * std::cos(turn);
      back2[k] = -fall * fall;
    }
    double last1[kAtOnce] = {}, last2[kAtOnce] = {};
    for (size_t i = 0; i < length; ++i) {
      double in = i < stroke.size() ? stroke[i] : 0, out[kAtOnce];
      for (size_t k = 0; k < kAtOnce; ++k) {
        out[k] = gain[k] * in + back1[k] * last1[k] + back2[k] * last2[k];
        last2[k] = last1[k];
        last1[k] = out[k];
      }
      rung[i] += static_cast<float>(((out[0] + out[2]) + (out[4] + out[6])) +
                                    ((out[1] + out[3]) + (out[5] + out[7])));
    }
  }

  std::vector<Mode> modes_;
};

// The walls around a sound: eight echoes that feed each other.
class Walls {
 public:
  Walls(float seconds, float low) {
    for (int i = 0; i < kEchoes; ++i) {
      lines_[i].resize(kLengths[i]);
      falls_[i] = std::pow(0.001f, kLengths[i] / (seconds * kRate));
      darks_[i].Tune(low);
    }
  }
  // What comes back on the left and on the right.
  std::array<float, 2> Pass(float left, float right) {
    std::array<float, kEchoes> back;
    float sum = 0;
    for (int i = 0; i < kEchoes; ++i) {
      back[i] = falls_[i] * darks_[i].Pass(lines_[i][at_[i]], Filter::Low);
      sum += back[i];
    }
    for (int i = 0; i < kEchoes; ++i) {
      lines_[i][at_[i]] = (i % 2 ? right : left) + back[i] - sum * 2 / kEchoes;
      if (++at_[i] == kLengths[i]) at_[i] = 0;
    }
    return {back[0] + back[2] - back[4] - back[6], back[1] + back[3] - back[5] - back[7]};
  }

 private:
  static constexpr int kEchoes = 8;
  // Without common factors, so that their echoes never fall together.
  static constexpr int kLengths[kEchoes] = {1559, 1867, 2203, 2539, 2887, 3251, 3607, 4013};
  std::array<std::vector<float>, kEchoes> lines_;
  std::array<float, kEchoes> falls_;
  std::array<Filter, kEchoes> darks_;
  std::array<int, kEchoes> at_{};
};
