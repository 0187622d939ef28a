// How loud something is for human ears, in LUFS, and what a small loudspeaker leaves of it.
#pragma once
#include <string>
#include <vector>

class AudioClip;

struct Hearing {
  static constexpr float kTick = 0.1f;  // seconds

  int rate = 0;
  std::vector<float> mono;    // samples of both channels, mixed
  std::vector<float> powers;  // of each tick, weighted as ears do
  float peak = 0;             // decibels below full
  float peak_at = 0;          // seconds

  static Hearing Of(const std::string& wav);

  float seconds() const { return static_cast<float>(powers.size()) * kTick; }
  float Loudness() const;  // of all of it; what is silent doesn't count
  float LoudnessAt(float second, float window = 3) const;  // around it
};

// How much quieter a sound is, in LU, where nothing below 350 Hz is played.
float LostOnPhones(const AudioClip& clip);

// The strengths of all frequencies in a piece of sound as long as a power of two, from 0 to half
// its rate.
std::vector<float> Spectrum(const float* samples, int count);
