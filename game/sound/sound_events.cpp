#include "game/sound/sound_events.h"

#include "engine/object/object.h"
#include "game/sound/audio_mixer.h"

COMPONENTS(SoundEvents);

void SoundEvents::Start() {
  sources_ = object().GetAll<AudioSource>();
  if (assetType == "bomber_ambient")
    AudioMixer::Play(sources_.at(0), AudioMixer::staticEnvironmentAudio, "bomber", {.loop = true});
  if (assetType == "drain")
    AudioMixer::Play(sources_.at(0), AudioMixer::staticRainAudio, "rain", {.loop = true});
}

void SoundEvents::PlaySound(int sound) {
  if (assetType == "drain") AudioMixer::Play(sources_.at(1), AudioMixer::staticRainAudio, sound);
}

void SoundEvents::StopSound(int sourceIndex) { sources_.at(sourceIndex)->Stop(); }
