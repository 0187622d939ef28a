// Sound files, for tests that make clips or look at what was heard.
#pragma once
#include <sndfile.h>

#include <filesystem>
#include <vector>

inline void WriteWav(const std::filesystem::path& file, const std::vector<float>& samples,
                     int rate) {
  std::filesystem::create_directories(file.parent_path());
  SF_INFO info{.samplerate = rate, .channels = 1, .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
  SNDFILE* sound = sf_open(file.c_str(), SFM_WRITE, &info);
  sf_writef_float(sound, samples.data(), std::ssize(samples));
  sf_close(sound);
}

constexpr int kHeardRate = 48000;  // of recordings

// All samples of a recording, left and right in turn.
inline std::vector<float> ReadWav(const std::filesystem::path& file) {
  SF_INFO info{};
  SNDFILE* sound = sf_open(file.c_str(), SFM_READ, &info);
  std::vector<float> samples(info.frames * info.channels);
  sf_readf_float(sound, samples.data(), info.frames);
  sf_close(sound);
  return samples;
}
