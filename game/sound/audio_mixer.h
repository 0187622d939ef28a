// The game's tables of shared sounds.
//
// A chapter's scene fills them through its mixer. Those that are played are static: everyone can
// reach them, and they stay as they are when the mixer goes, until another one comes.
//
//   AudioMixer::Play(source, AudioMixer::staticLeverAudio, "catch");
//   AudioMixer::Play(source, AudioMixer::staticLetterAudio, "slide", {.loop = true});
//
// Their volumes hold the master volume already; playing multiplies it in once more.
#pragma once
#include <vector>

#include "engine/sound/audio_source.h"
#include "game/sound/loud_clip.h"

struct Playing {
  bool loop = false;
  bool interrupts = true;  // else a source that plays already goes on with what it has
  bool over = false;       // sounds beside what the source plays, which rings out
  float volume = 1;        // of the entry's own
};

class AudioMixer : public Component {
 public:
  using Table = std::vector<LoudClip>;

  float masterVolume = 1;

  // What each must have stands in audio_mixer.cpp.
  Table gameMusic;  // first the chapter's, replaced as the play goes on
  Table deathChords, heroDeathAudio;
  Table wordCraftSound, environmentAudio, rainAudio, leverAudio, ropeAudio;
  Table menuAudio;                            // its music and its sounds
  Table footStepsAudio, climbingLadderAudio;  // of each name: the left foot's, then the right one's
  Table heroJumpAudio, heroLandAudio, heroGrabCliffAudio, heroThrowAudio, grabLetterAudio;
  Table letterAudio, letterLandAudio, letterCollisionAudio;
  Table headCollisionsAudio, introBodyFindsAudio;  // the head, and when it finds its body
  LoudClip heroRollAudio;                          // the head
  LoudClip introFallingLettersAudio;               // letters that an opening throws, if they sound

  static inline int AudioMixerCount = 0;
  static inline float staticMasterVolume = 0;  // that of the last mixer, as are the tables
  static inline Table staticGameMusic, staticDeathChords, staticWordCraftSound,
      staticEnvironmentAudio, staticMenuAudio, staticHeadCollisionAudio, staticIntroBodyFindsAudio,
      staticFootStepsAudio, staticGrabLetterAudio, staticLetterCollisionAudio, staticHeroDeathAudio,
      staticHeroJumpAudio, staticHeroGrabCliffAudio, staticHeroLandAudio, staticClimbingLadderAudio,
      staticHeroThrowAudio, staticRopeAudio, staticLetterLandAudio, staticLetterAudio,
      staticLeverAudio, staticRainAudio;
  static inline LoudClip staticHeroRollAudio, staticIntroFallingLettersAudio;

  // Any one of these, such as all of a name. What a table lacks stays silent: a mixer says so when
  // it comes.
  static void Play(Ref<AudioSource> source, std::span<const LoudClip> sounds, Playing how = {});
  static void Play(Ref<AudioSource> source, const Table& table, std::string_view name,
                   Playing how = {}) {
    Play(source, Named(table, name), how);
  }
  static void Play(Ref<AudioSource> source, const Table& table, int index, Playing how = {});

  static float MusicVolume(int index);              // of the game music; 0 when there is none
  static void SetMainMusic(const LoudClip& music);  // its entry 0

  void Create() override;
  void Destroyed() override;

 private:
  BOOST_DESCRIBE_CLASS(AudioMixer, (Component),
                       (masterVolume, gameMusic, deathChords, wordCraftSound, environmentAudio,
                        menuAudio, headCollisionsAudio, introBodyFindsAudio, footStepsAudio,
                        grabLetterAudio, letterCollisionAudio, heroDeathAudio, heroJumpAudio,
                        heroGrabCliffAudio, heroLandAudio, climbingLadderAudio, heroRollAudio,
                        heroThrowAudio, introFallingLettersAudio, ropeAudio, letterLandAudio,
                        letterAudio, leverAudio, rainAudio),
                       (), ())
};

// The main menu's own table, with the places of the mixer's `menuAudio`.
class AudioMixerMenu : public Component {
 public:
  float masterVolume = 1;
  AudioMixer::Table menuAudio;

  static inline float staticMasterVolume = 0;
  static inline AudioMixer::Table staticMenuAudio;

  void Create() override;

 private:
  BOOST_DESCRIBE_CLASS(AudioMixerMenu, (Component), (masterVolume, menuAudio), (), ())
};

// Lets the clips of its object knock like a letter, on the object's second source.
class AudioMixerPointer : public Component {
 public:
  void PlayLetterHitAudio();

 private:
  BOOST_DESCRIBE_CLASS(AudioMixerPointer, (Component), (PlayLetterHitAudio), (), ())
};
