// The few things that colour a sound, all for one channel at 48 kHz.
#pragma once
#include <array>
#include <cmath>
#include <vector>

constexpr int kRate = 48000;
constexpr float kPi = 3.14159265f;

inline float Loud(float decibels) { return std::pow(10.0f, decibels / 20); }

// Lets low, high or middle pitches pass. The pitch may glide.
class Filter {
 public:
  enum Kind { Low, High, Band };
  void Tune(float pitch, float octaves = 1.9f) {  // 1.9 octaves: as flat as a filter can be
    float g = std::tan(kPi * std::min(pitch, 0.45f * kRate) / kRate);
    damping_ = 2 * std::sinh(0.3466f * octaves);
    a1_ = 1 / (1 + g * (g + damping_));
    a2_ = g * a1_;
    a3_ = g * a2_;
  }
  float Pass(float in, Kind kind) {
    float v3 = in - state2_, v1 = a1_ * state1_ + a2_ * v3, v2 = state2_ + a2_ * state1_ + a3_ * v3;
    state1_ = 2 * v1 - state1_;
    state2_ = 2 * v2 - state2_;
    return kind == Low ? v2 : kind == Band ? damping_ * v1 : in - damping_ * v1 - v2;
  }

 private:
  float damping_ = 0, a1_ = 0, a2_ = 0, a3_ = 0, state1_ = 0, state2_ = 0;
};

// Rings on at one pitch after it was struck.
class Resonator {
 public:
  Resonator(float pitch, float seconds, float gain) {
    double turn = 2 * M_PI * pitch / kRate, fall = std::pow(0.001, 1 / (seconds * kRate));
    back1_ = 2 * fall * std::cos(turn);
    back2_ = -fall * fall;
    gain_ = gain * std::sin(turn);
  }
  float Pass(float in) {
    double out = gain_ * in + back1_ * last1_ + back2_ * last2_;
    last2_ = last1_;
    last1_ = out;
    return static_cast<float>(out);
  }

 private:
  double back1_, back2_, gain_, last1_ = 0, last2_ = 0;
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
