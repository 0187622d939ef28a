/*
 * Finds recorded sounds and reads their samples through libsndfile. AudioClip::Open() takes only
 * the key figures from the file and closes it again; AudioReader opens it anew and reads on from
 * its own place, so several readers of one clip don't disturb each other. Reopen() swaps new
 * figures into the same clip, so whoever holds it keeps it.
 */
#include "engine/sound/audio_clip.h"

#include <sndfile.h>

#include <cmath>

#include "engine/log.h"
#include "engine/sound/voices.h"

static std::string FileOf(const std::string& path) {
  std::string file = Resources::FilePath(AudioClip::kFolder, path, ".wav");
  return file.empty() ? Resources::FilePath(AudioClip::kFolder, path, ".flac") : file;
}

std::shared_ptr<AudioClip> AudioClip::Open(const std::string& path) {
  std::string file = FileOf(path);
  int takes = 0;
  if (file.empty()) {
    file = FileOf(path + "_0");
    while (!FileOf(Log::Join(path, "_", takes)).empty()) ++takes;
  }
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
  clip->takes_ = takes;
  clip->frames_ = info.frames;
  clip->rate_ = info.samplerate;
  clip->channels_ = info.channels;
  return clip;
}

bool AudioClip::Reopen() {
  std::shared_ptr<AudioClip> now = Open(path());
  if (!now) return false;
  // Called while the clip still has its old figures.
  Voices::Renew(*this);
  std::swap(file_, now->file_);
  std::swap(takes_, now->takes_);
  std::swap(frames_, now->frames_);
  std::swap(rate_, now->rate_);
  std::swap(channels_, now->channels_);
  return true;
}

AudioClip::~AudioClip() { Unload(); }

void AudioClip::Unload() { Voices::Forget(*this); }

std::vector<short> AudioClip::Read() const {
  std::vector<short> samples;
  AudioReader(*this).Read(samples, frames_);
  return samples;
}

struct AudioReader::File {
  explicit File(const std::string& path) : sound(sf_open(path.c_str(), SFM_READ, &info)) {
    if (!sound) Log::Error(path, ": can't be read any more");
  }
  ~File() { sf_close(sound); }

  // Stands before sound, because members are initialised in this order and sf_open() fills it in.
  SF_INFO info{};
  SNDFILE* sound;
};

AudioReader::AudioReader(const AudioClip& clip, double seconds)
    : file_(std::make_shared<File>(clip.file_)), channels_(clip.channels()) {
  // Seconds become whole frames: 1.5 at a rate of 44100 is frame 66150.
  if (seconds > 0) sf_seek(file_->sound, std::lround(seconds * clip.rate()), SEEK_SET);
}

void AudioReader::Read(std::vector<short>& samples, long frames, bool loop) {
  samples.resize(frames * channels_);
  long done = 0;
  for (bool rewound = false; file_->sound && done < frames;) {
    long read = sf_readf_short(file_->sound, samples.data() + done * channels_, frames - done);
    done += read;
    // A loop over 100 frames, asked for 250 from the beginning, reads 100, meets the end, rewinds,
    // reads 100, rewinds and reads 50.
    if (read > 0) rewound = false;
    else if (!loop || rewound) break;  // an empty file never begins
    else rewound = sf_seek(file_->sound, 0, SEEK_SET) == 0;
  }
  // Cut to what was read, which is nothing if the file couldn't be opened.
  samples.resize(done * channels_);
}
