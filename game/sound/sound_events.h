// Lets an object sound from the beginning, by its kind, and when its clips ask for it.
#pragma once
#include <string>
#include <vector>

#include "engine/sound/audio_source.h"

class SoundEvents : public Component {
 public:
  std::string assetType;

  void PlaySound(int sound);  // of a drain: an entry of the mixer's rain
  void StopSound(int sourceIndex);

  void Start() override;

 private:
  std::vector<Ref<AudioSource>> sources_;

  BOOST_DESCRIBE_CLASS(SoundEvents, (Component), (assetType, PlaySound, StopSound), (), ())
};
