// A recorded sound, loaded by path: Load<AudioClip>("steps/grass").
//
// The samples are read when the clip is first heard, so a clip that never sounds costs next to
// nothing.
#pragma once
#include <string>
#include <vector>

#include "engine/resources/resources.h"

class AudioClip : public Resource {
 public:
  static constexpr const char* kFolder = "sounds";
  static std::shared_ptr<AudioClip> Open(const std::string& path);
  ~AudioClip() override;

  float length() const { return static_cast<float>(frames_) / static_cast<float>(rate_); }
  int rate() const { return rate_; }
  int channels() const { return channels_; }  // 1 or 2

  // Frees the samples until the clip is heard again. One that is being heard keeps them.
  void Unload();

  std::vector<short> Read() const;  // the samples, channels interleaved

 private:
  std::string file_;
  long frames_ = 0;
  int rate_ = 1, channels_ = 1;
};
