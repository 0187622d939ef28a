// The sounds of a place: looping tracks that play together, each of which can be faded by itself.
// The set that is heard is the object tagged "ambient_audio".
#pragma once
#include <vector>

#include "engine/sound/audio_source.h"

class AmbientAudioSetupIndustrial;

struct AmbientTrack {
  Loaded<AudioClip> audioClip;
  float audioVolume = 1;       // how loud it gets
  float startAudioVolume = 0;  // how loud it begins

  bool fadeVolumeIn = false;                                // else out
  float fadeInTimeInSeconds = 0, fadeOutTimeInSeconds = 0;  // between silence and a volume of 1

  Ref<AudioSource> audioSource;  // of the set's object; those that it lacks are made
};
BOOST_DESCRIBE_STRUCT(AmbientTrack, (),
                      (audioClip, audioVolume, startAudioVolume, fadeVolumeIn, fadeInTimeInSeconds,
                       fadeOutTimeInSeconds))

class AudioVolumes : public Component {
 public:
  std::vector<AmbientTrack> tracks;
  int volumeClipsCount = 0;    // so many of them play from the beginning
  bool selectiveFade = false;  // each track fades as it says, else none does until the set leaves
  bool destroyOnCero = false;  // the set goes once it is silent

  // ---- what becomes of the game music when the set begins
  bool stopMusic = false;
  bool musicVolumeDown = false;
  float musicVolumeDownSpeed = 0;  // volume a second

  Ref<AmbientAudioSetupIndustrial> ambientAudioSetup;  // the industrial chapter's set has one

  void DoSetup();  // before its first frame, unless somebody was earlier

  // ---- tracks from the first to the last index
  void PlayClips(int startIndex, int endIndex);  // those that don't play yet
  void StopClips(int startIndex, int endIndex);
  void PlayClipsAndFade(bool fadeIn, int startIndex, int endIndex);  // from the start
  void StopAudioClips(int indexCount);                               // all, whatever the count

  void PlayAudioSource(int index);          // as loud as it gets
  void PlayAudioSourceDeaf(int index);      // silent, so that it can fade in
  void ChangeVolume(int audioSourceIndex);  // to as loud as it gets

  // ---- fades
  void Fade(int track, bool in);  // it may lack that track
  void FadeAllDown();
  void Leave();            // it fades and goes, and another set may be heard
  void FadeSelectively();  // even if all were fading together
  // All tracks below the index, together; a speed of 0.5 takes two seconds.
  void StartVolumesDown(float myVolumesDownSpeed, int audioSourceMaxIndex);
  // Begins the second track when the first has come so far.
  void SetupFadeInAfterClipTime(int myFirstClipIndex, int mySecondClipIndex,
                                float myPassedTimeToFadeIn);

  void Start() override;
  void Frame() override;

 private:
  void FadeTogether();
  void FadeEach();
  Routine TurnMusicDown();

  bool set_up_ = false;
  bool together_ = false;  // all tracks fade down
  float speed_ = 0;
  float factor_ = 1;     // of their full volumes
  int first_clip_ = -1;  // none is waited for
  int second_clip_ = 0;
  float passed_time_ = 0;

  BOOST_DESCRIBE_CLASS(AudioVolumes, (Component),
                       (tracks, volumeClipsCount, selectiveFade, destroyOnCero, stopMusic,
                        musicVolumeDown, musicVolumeDownSpeed, ambientAudioSetup, PlayClips,
                        StopClips, PlayClipsAndFade, StopAudioClips, PlayAudioSource,
                        PlayAudioSourceDeaf, ChangeVolume, FadeAllDown, StartVolumesDown,
                        SetupFadeInAfterClipTime),
                       (), ())
};

namespace myClasses::Sound {
Ref<AudioVolumes> GetAmbientAudio();  // of the scene; it may have none
}
