/*
 * Counts the mixers that exist, and copies the tables of a new one over those of the last.
 */
#include "game/presentation/audio_mixer.h"

COMPONENTS(AudioMixer);

void AudioMixer::Create() {
  ++AudioMixerCount;
  staticMasterVolume = masterVolume;
  staticWordCraftSound = wordCraftSound;
  staticLetterAudio = letterAudio;
  staticLetterLandAudio = letterLandAudio;
  staticHeroDeathAudio = heroDeathAudio;
}

void AudioMixer::Destroyed() { --AudioMixerCount; }
