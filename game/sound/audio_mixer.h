// The game's tables of shared sounds.
//
// A chapter's scene fills them through its mixer. Those that are played are static: everyone can
// reach them, and they stay as they are when the mixer goes, until another one comes.
//
//   AudioMixer::Play(source, AudioMixer::staticLeverAudio, 1);
//   AudioMixer::Play(source, AudioMixer::staticLetterAudio, 0, {.loop = true});
//
// Their volumes hold the master volume already; playing multiplies it in once more.
#pragma once
#include <vector>

#include "engine/sound/audio_source.h"
#include "game/sound/loud_clip.h"

struct Playing {
  bool loop = false;
  bool interrupts = true;  // else a source that plays already goes on with what it has
  float volume = 1;        // of the entry's own
};

class AudioMixer : public Component {
 public:
  using Table = std::vector<LoudClip>;

  float masterVolume = 1;

  Table gameMusic;             // 0 the chapter's, replaced as the play goes on; 1 the hate music
  Table deathChords;           // 0 for any death, 1 in water
  Table wordCraftSound;        // 0 a word works, 2 a heavy one, 3 too far away, 4 to 6 just a word
  Table environmentAudio;      // 1 the bomber
  Table menuAudio;             // 0 music, 1 another point, 2 it is chosen, 3 back
  Table headCollisionsAudio;   // of the rolling head: 0 and 1 on a wall, 2 and 3 on the ground
  Table introBodyFindsAudio;   // the head finds its body
  Table footStepsAudio;        // 0 to 15 letters, to 31 metal, to 47 stone, to 53 wood; left first
  Table grabLetterAudio;       // any
  Table letterCollisionAudio;  // any of the first 5
  // 0 crushed, also letters; 1 and 2 a trap, 3 and 4 lightning, 5 and 6 spikes and fire, 7 a fall,
  // 8 the guillotine, 9 and 10 water, 11 fear, 12 gas
  Table heroDeathAudio;
  Table heroJumpAudio;        // any
  Table heroGrabCliffAudio;   // any
  Table heroLandAudio;        // 0 to 2 letters, to 6 metal, to 10 stone, to 14 wood, to 20 a hop
  Table climbingLadderAudio;  // 0 and 1 the left foot, 2 and 3 the right one
  LoudClip heroRollAudio;     // the head
  Table heroThrowAudio;       // any
  Table ropeAudio;            // 0 to 2 grabbed, to 7 let go, to 13 a long swing, to 20 a short one
  Table letterLandAudio;      // 0 and 1 softly, 2 and 3 hard
  Table letterAudio;          // 0 slides, 1 rolls, 2 and 3 is back, 4 in water, 5 to 12 breaks
  Table leverAudio;           // 0 pulled, 1 it catches, 2 and 3 it creaks on and on
  Table rainAudio;            // 0 on and on, 1 a gush

  static inline int AudioMixerCount = 0;
  static inline float staticMasterVolume = 0;  // that of the last mixer, as are the tables
  static inline Table staticGameMusic, staticDeathChords, staticWordCraftSound,
      staticEnvironmentAudio, staticMenuAudio, staticHeadCollisionAudio, staticIntroBodyFindsAudio,
      staticFootStepsAudio, staticGrabLetterAudio, staticLetterCollisionAudio, staticHeroDeathAudio,
      staticHeroJumpAudio, staticHeroGrabCliffAudio, staticHeroLandAudio, staticClimbingLadderAudio,
      staticHeroThrowAudio, staticRopeAudio, staticLetterLandAudio, staticLetterAudio,
      staticLeverAudio, staticRainAudio;
  static inline LoudClip staticHeroRollAudio;

  // What a table lacks stays silent.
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
                        heroThrowAudio, ropeAudio, letterLandAudio, letterAudio, leverAudio,
                        rainAudio),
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
