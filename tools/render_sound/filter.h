// Colours one channel, at the rate that all sounds here have.
#pragma once
#include <algorithm>
#include <cmath>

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
