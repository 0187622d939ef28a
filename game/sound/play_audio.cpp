/*
 * Sets up sources and plays them with a volume, a loop and a delay. The longer calls end in the
 * PlayAudio that takes a delay, which sets volume and loop through ChangeVolumeAndLoop before it
 * decides whether to start. The short PlayAudio goes its own way and leaves the loop as the source
 * has it.
 */
#include "game/sound/play_audio.h"

#include "game/sound/audio_mixer.h"

namespace myClasses::Sound {

std::vector<Ref<AudioSource>> ConfigureAudioSources(Object& myGameObject, int sourcesCount,
                                                    int spatialBlend, int spread, float minDistance,
                                                    float maxDistance) {
  std::vector<Ref<AudioSource>> sources;
  // Each call adds new sources, whatever the object has already; a count of 0 or less adds none.
  while (std::ssize(sources) < sourcesCount) {
    AudioSource& source = myGameObject.Add<AudioSource>();
    source.blend = static_cast<float>(spatialBlend);
    source.spread = static_cast<float>(spread);
    source.near = minDistance;
    source.far = maxDistance;
    sources.push_back(source);
  }
  return sources;
}

void GetSudioSorcesToAudioScript(const std::vector<Ref<AudioSource>>& myAudioSources,
                                 Ref<Audio> myAudioScript) {
  // Replaces the player's whole list, so indexes into it now count from these sources.
  myAudioScript->audioSources = myAudioSources;
}

void ChangeVolumeAndLoop(Ref<AudioSource> audioSource, float volume, bool loop) {
  if (!audioSource) return;
  audioSource->volume = AudioMixer::staticMasterVolume * volume;
  audioSource->loop = loop;
}

void PlayAudio(Ref<AudioSource> audioSource, float volume) {
  if (!audioSource) return;
  // With a mixer, a master volume of 0.5 turns 0.8 into 0.4; with none, 0.8 stays.
  audioSource->volume =
      AudioMixer::AudioMixerCount > 0 ? AudioMixer::staticMasterVolume * volume : volume;
  audioSource->Play();
}

void PlayAudio(Ref<AudioSource> audioSource, float volume, bool loop) {
  PlayAudio(audioSource, volume, loop, 0, true);
}

void PlayAudio(Ref<AudioSource> audioSource, float volume, bool loop, float delay,
               bool cancelAndPlayNew) {
  if (!audioSource) return;
  ChangeVolumeAndLoop(audioSource, volume, loop);
  // Volume and loop are set by now, so a source that is left playing has them too, but the delay
  // is then ignored.
  if (cancelAndPlayNew || !audioSource->playing()) audioSource->PlayIn(delay);
}

void ReplaceClipAndPlayAudio(Ref<AudioSource> audioSource, Loaded<AudioClip> audioClip,
                             float volume) {
  if (!audioSource) return;
  // The clip has to be in place before the play call, which starts what the source holds.
  audioSource->clip = std::move(audioClip);
  PlayAudio(audioSource, volume);
}

void ReplaceClipAndPlayAudio(Ref<AudioSource> audioSource, Loaded<AudioClip> audioClip,
                             float volume, bool loop, float delay, bool cancelAndPlayNew) {
  if (!audioSource) return;
  audioSource->clip = std::move(audioClip);
  PlayAudio(audioSource, volume, loop, delay, cancelAndPlayNew);
}

}  // namespace myClasses::Sound
