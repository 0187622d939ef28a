#include "engine/sound/audio_clip.h"

#include <sndfile.h>

#include "engine/log.h"
#include "engine/sound/voices.h"

std::shared_ptr<AudioClip> AudioClip::Open(const std::string& path) {
  std::string file = Resources::FilePath(kFolder, path, ".wav");
  if (file.empty()) return nullptr;
  SF_INFO info{};
  SNDFILE* sound = sf_open(file.c_str(), SFM_READ, &info);
  if (!sound || info.channels > 2) {
    Log::Error(file, ": ", sound ? "has more than two channels" : sf_strerror(nullptr));
    sf_close(sound);
    return nullptr;
  }
  sf_close(sound);
  auto clip = std::make_shared<AudioClip>();
  clip->file_ = std::move(file);
  clip->frames_ = info.frames;
  clip->rate_ = info.samplerate;
  clip->channels_ = info.channels;
  return clip;
}

AudioClip::~AudioClip() { Unload(); }

void AudioClip::Unload() { Voices::Forget(*this); }

std::vector<short> AudioClip::Read() const {
  std::vector<short> samples(frames_ * channels_);
  SF_INFO info{};
  SNDFILE* sound = sf_open(file_.c_str(), SFM_READ, &info);
  if (sf_readf_short(sound, samples.data(), frames_) != frames_)
    Log::Error(file_, ": can't be read any more");
  sf_close(sound);
  return samples;
}
