// Ways to play a source. All volumes are scaled by the mixer's master volume. A source that has
// gone stays silent, and whoever wanted to hear it goes on.
#pragma once
#include <vector>

#include "engine/object/object.h"
#include "engine/sound/audio_source.h"
#include "game/sound/audio.h"

namespace myClasses::Sound {

// Adds sources to an object. A blend of 0 is as loud everywhere, 1 fades with the distance.
std::vector<Ref<AudioSource>> ConfigureAudioSources(Object& myGameObject, int sourcesCount,
                                                    int spatialBlend, int spread, float minDistance,
                                                    float maxDistance);

// From now on the player plays on these.
void GetSudioSorcesToAudioScript(const std::vector<Ref<AudioSource>>& myAudioSources,
                                 Ref<Audio> myAudioScript);

void ChangeVolumeAndLoop(Ref<AudioSource> audioSource, float volume, bool loop);

// From the start. Without any mixer in the scene the volume is taken as it is.
void PlayAudio(Ref<AudioSource> audioSource, float volume);
void PlayAudio(Ref<AudioSource> audioSource, float volume, bool loop);
// A source that plays already goes on with the new volume, unless it is to be cancelled.
void PlayAudio(Ref<AudioSource> audioSource, float volume, bool loop, float delay,
               bool cancelAndPlayNew);

// The same with another clip, which ends what the source plays.
void ReplaceClipAndPlayAudio(Ref<AudioSource> audioSource, Loaded<AudioClip> audioClip,
                             float volume);
void ReplaceClipAndPlayAudio(Ref<AudioSource> audioSource, Loaded<AudioClip> audioClip,
                             float volume, bool loop, float delay, bool cancelAndPlayNew);

}  // namespace myClasses::Sound
