// The game's table of shared sounds. What it copies into static fields outlives it and its scene.
#pragma once
#include "engine/object/component.h"

class AudioMixer : public Component {
 public:
  float masterVolume = 1;

  static inline int AudioMixerCount = 0;
  static inline float staticMasterVolume = 0;  // that of the last mixer

  void Create() override;
  void Destroyed() override;

 private:
  BOOST_DESCRIBE_CLASS(AudioMixer, (Component), (masterVolume), (), ())
};
