// The voice of an object: some sources, and the clips that they can play.
//
//   "Audio": {"audioClips": ["ropes/creak", {"clip": "doom/roar", "source": 1}]}
//
// A sound is asked for by its name (loud_clip.h): "creak" is any one of its takes. A clip says
// {"Sound": "creak"}, and is checked against the names that there are.
//
// Index strings are understood, too: "0-20" is clip 20 on source 0, "1-1-4" any one of the clips 1
// to 4 on source 1. What they mean but isn't there stays silent, as does a voice without sounds.
//
// The one on the object tagged "base_music" holds the chapter's music, which the menu plays.
#pragma once
#include <string>
#include <vector>

#include "engine/sound/audio_source.h"
#include "game/sound/loud_clip.h"

class Audio : public Component {
 public:
  static Ref<Audio> OfChapter();  // that on "base_music"

  std::vector<LoudClip> audioClips;
  std::vector<Ref<AudioSource>> audioSources;  // all of its object, unless the scene names others

  void Sound(const std::string& name);
  int Find(std::string_view name) const;  // its first clip; -1 if there is none
  void PlayAudio_Source_Audio(const std::string& source_audio);  // or a name
  void RandomizeAudio_Source_startIndex_endIndex(const std::string& source_startIndex_endIndex);
  void PlayWithNoInterruption(int audioSource, int audioClip);  // unless the source plays already
  void StopSound_AudioSource(int audioSource);
  void DoNotLoopAudio(int audioSourceIndex);
  void FadeAudioDown_AudioSource(int thisAudioSourceIndex);  // within half a second
  Ref<AudioSource> GetAudiosource(int sourceIndex) const;

  static void ApplyPitch(Ref<AudioSource> myAudioSource, float pitch);
  // Raised a little when the source had that pitch, or when it is the one to compare with. What is
  // saved goes by this object's name: see RecordedPitches.
  void ApplyRandomPitch(Ref<AudioSource> myAudioSource, bool compareWithExternPitch,
                        float externPitch, bool savePitch);

  void PlayLeapOfFaithJumpClip();
  void PlayHateScream();

  // ---- the menu's game music. Speeds are in volume a second.
  void MusicVolumeUp(float speed);
  void MusicVolumeDown(float speed);
  void PlayMusic();  // from silence
  void StopMusic();
  void PauseMusic();
  void ContinuePlayingMusic();
  void AmbientAudioVolumeUp(int volumeIndex);  // a track of the ambience fades in

  // ---- another music for the chapter, out of the clips here
  void PassNewMusicClipToMenu(int newMusicIndex);   // at once, but silent until it is played
  void ChangeMusic(const std::string& name);        // the same
  void ChangeMainAudio_AudioIndex(int audioIndex);  // from the next segment on
  void SwitchMusicClips(int newMusicIndex);         // it begins silent; the old one plays out
  void SwitchAndFadeMainIn(int newMusicIndex, float fadeSpeed);
  void CrossFadeMusicClips(int newMusicIndex, float crossFadeTime);     // in seconds
  void SwitchAndJustFadeNewIn(int newMusicIndex, float crossFadeTime);  // the old one plays out
  void StartHateMusic();

  void Create() override;
  void Frame() override;

 private:
  bool Has(int source, int clip) const;
  void Play(int source, const LoudClip& sound);
  void ChangeMusicTo(int newMusicIndex, float oldFadeSpeed);

  int fading_source_ = -1;  // none

  BOOST_DESCRIBE_CLASS(Audio, (Component),
                       (audioClips, audioSources, Sound, ChangeMusic, PlayAudio_Source_Audio,
                        RandomizeAudio_Source_startIndex_endIndex, PlayWithNoInterruption,
                        StopSound_AudioSource, DoNotLoopAudio, FadeAudioDown_AudioSource,
                        PlayLeapOfFaithJumpClip, PlayHateScream, MusicVolumeUp, MusicVolumeDown,
                        PlayMusic, StopMusic, PauseMusic, ContinuePlayingMusic,
                        AmbientAudioVolumeUp, PassNewMusicClipToMenu, ChangeMainAudio_AudioIndex,
                        SwitchMusicClips, SwitchAndFadeMainIn, CrossFadeMusicClips,
                        SwitchAndJustFadeNewIn, StartHateMusic),
                       (), ())
};

// A row of teleporters sounds once, not once for each of them.
class Audio_Teleporter : public Audio {
 public:
  int teleporterIndex = 0;  // in its row

  void PlayTeleportingAudio();

 private:
  BOOST_DESCRIBE_CLASS(Audio_Teleporter, (Audio), (teleporterIndex, PlayTeleportingAudio), (), ())
};
