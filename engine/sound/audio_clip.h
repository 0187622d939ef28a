// A recorded sound, loaded by path: Load<AudioClip>("steps/grass"). Of one with several takes that
// is the first.
//
// The samples are read when the clip is first heard, so a clip that never sounds costs next to
// nothing. A long one, music for the most part, is read little by little while it sounds.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/resources/resources.h"

class AudioClip : public Resource {
 public:
  static constexpr const char* kFolder = "sounds";
  static std::shared_ptr<AudioClip> Open(const std::string& path);
  ~AudioClip() override;
  bool Reopen() override;  // what sounds goes on where it is

  float length() const { return static_cast<float>(frames_) / static_cast<float>(rate_); }
  int rate() const { return rate_; }
  int channels() const { return channels_; }  // 1 or 2
  int takes() const { return takes_; }        // of "steps/grass", called grass_0...; 0: it is one

  // Frees the samples until the clip is heard again. One that is being heard keeps them.
  void Unload();

  std::vector<short> Read() const;  // the samples, channels interleaved

 private:
  friend class AudioReader;
  std::string file_;
  long frames_ = 0;
  int rate_ = 1, channels_ = 1, takes_ = 0;
};

// Reads a clip piece by piece, from any place on.
class AudioReader {
 public:
  explicit AudioReader(const AudioClip& clip, double seconds = 0);

  // The next samples, channels interleaved: fewer than asked for at the end, where a loop goes on
  // from the beginning. Whoever reads on gives the same room again.
  void Read(std::vector<short>& samples, long frames, bool loop = false);

 private:
  struct File;
  std::shared_ptr<File> file_;
  int channels_;
};
