// Sounds that belong to level objects.
#pragma once
#include <string>
#include <vector>

#include "engine/sound/audio_source.h"

// Lets an object sound from the beginning, by its kind, and when its clips ask for it.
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

// Sounds once, when something comes in for the first time.
class AudioTrigger : public Component {
 public:
  enum SelectAudioClip { roar };

  SelectAudioClip audioClipSelection = roar;
  float volume = 1;

  void TriggerEnter(Collider&) override;

 private:
  bool entered_ = false;

  BOOST_DESCRIBE_NESTED_ENUM(SelectAudioClip, roar)
  BOOST_DESCRIBE_CLASS(AudioTrigger, (Component), (audioClipSelection, volume), (), ())
};
