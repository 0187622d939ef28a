// What ears make of a sound: how loud it is, in LUFS, how it is coloured, and what of it reaches
// them from a telephone.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "tools/render_sound/filter.h"

using Samples = std::vector<float>;

struct Hearing {
  static constexpr float kTick = 0.01f;  // seconds

  Samples mono;               // all channels, mixed
  std::vector<float> powers;  // of each tick, weighted as ears do
  float peak = 0;             // decibels below full
  float peak_at = 0;          // seconds

  explicit Hearing(const std::vector<Samples>& channels);

  float seconds() const { return static_cast<float>(powers.size()) * kTick; }
  float Loudness() const;  // of all of it; what is silent doesn't count
  float LoudnessAt(float second, float window = 3) const;  // around it
};

// At the rate of all sounds here; nothing if it can't be read.
std::vector<Samples> ReadSound(const std::string& file);

// How much softer a sound is, in LU, where nothing below 350 Hz is played.
float LostOnTelephone(const std::vector<Samples>& channels);

// The strengths of all frequencies in a piece of sound as long as a power of two, from 0 to half
// its rate.
std::vector<float> Spectrum(const float* samples, int count);

// The power in each third of an octave, from 44 Hz to 11 kHz: as finely as ears tell colours, and
// one sound from another one beside it.
using Thirds = std::array<float, 24>;
Thirds ThirdsOf(const float* samples, size_t count);
