#include "game/presentation/audio_mixer.h"

COMPONENTS(AudioMixer);

void AudioMixer::Create() {
  ++AudioMixerCount;
  staticMasterVolume = masterVolume;
}

void AudioMixer::Destroyed() { --AudioMixerCount; }
