// The game's table of shared sounds. What it copies into static fields outlives it and its scene.
#pragma once
#include <vector>

#include "engine/object/component.h"
#include "engine/sound/audio_clip.h"

struct LoudClip {
  Asset<AudioClip> clip;
  float volume = 1;
};
BOOST_DESCRIBE_STRUCT(LoudClip, (), (clip, volume))

class AudioMixer : public Component {
 public:
  using Table = std::vector<LoudClip>;

  float masterVolume = 1;
  Table wordCraftSound;   // 0 a word works, 2 a heavy one, 3 too far away, 4 to 6 just a word
  Table letterAudio;      // 0 slides, 1 rolls, 2 and 3 is back, 5 to 12 breaks
  Table letterLandAudio;  // 0 and 1 softly, 2 and 3 hard
  Table heroDeathAudio;   // 0 also for letters

  static inline int AudioMixerCount = 0;
  static inline float staticMasterVolume = 0;  // that of the last mixer, as are the tables
  static inline Table staticWordCraftSound, staticLetterAudio, staticLetterLandAudio,
      staticHeroDeathAudio;

  void Create() override;
  void Destroyed() override;

 private:
  BOOST_DESCRIBE_CLASS(AudioMixer, (Component),
                       (masterVolume, wordCraftSound, letterAudio, letterLandAudio, heroDeathAudio),
                       (), ())
};
