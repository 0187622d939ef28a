// Changes the ambience, and the music with it, where the hero comes by.
#pragma once
#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/resources/template.h"

class Audio;
class AudioVolumes;

// Does all that it is told to, once, in the order written here.
class AmbientAudioTrigger : public Component {
 public:
  std::string ambientAudioTag = "ambient_audio";  // of the set that it acts on; "": this one
  float waitSeconds = 0;                          // until it acts
  bool reactivateOnDeath = false;                 // it acts again after the hero's next death

  bool changeVolumeFades = false;  // tracks fade in or out
  std::vector<bool> volumeFades;

  // ---- the game music
  bool playMusic = false, playMusicDeaf = false;  // at full volume, or from silence
  bool stopMusic = false;
  bool fadeMusicIn = false, fadeMusicOut = false;  // out goes first
  float musicFadeSpeed = 0;                        // 0 is a good one
  bool passNewMusicClipToMenu = false;             // another music at once
  bool crossFadeMainAudio = false;                 // or little by little
  std::string newMusic;                            // one of the chapter's, by its name
  int newMusicIndex = 0;                           // or by its number
  float crossFadeTimeInSeconds = 0;

  // ---- the set
  bool destroyOnCero = false;          // it goes once it is silent
  bool changeSelectedFadeIns = false;  // tracks fade in or out
  bool setAmbientToSelective = false;  // and each on its own from now on
  std::vector<bool> fadeIns;
  bool startPlayWithRange = false, stopPlayWithRange = false;  // tracks begin, or end
  int playMinIndex = 0, playMaxIndex = 0;
  bool spawnNewAmbientAudio = false;  // another set, from the AmbientAudioSpawn here
  bool fadeInAfterClip = false;       // the second track follows when the first has come so far
  int firstClipIndex = 0, secondClipIndex = 0;
  float passedTimeToFadeIn = 0;

  // ---- a clip of the Audio on this object
  bool playSelfAudio = false;
  int audioSource = 0, audioClip = 0;
  bool loop = false;
  float delay = 0;
  bool cancelAndPlayNew = false;

  // ---- the special music
  bool fadeSpecialMusicUp = false, fadeSpecialMusicDown = false;  // up goes first
  float specialMusicFadeSpeed = 0;
  int specialMusicVolumeIndex = 0;  // of the mixer's music

  void DoSetup();  // all of it
  // ---- single ones of them, whether or not it has acted
  void PassNewMusicClipToMenu();
  void CrossFadeMainAudio();
  void PlaySegmentMusic(int audioSource, int audioClip, bool loop, float delay, bool cancelAndPlay);
  void SelectiveFadeIn_Hate_Chapter2();
  void DestroyOnCero();
  void FadeVolumeOut_VolumeIndex(int vulumeIndex);

  void Start() override;
  void Frame() override;
  void TriggerEnter(Collider&) override { DoSetup(); }
  void Check(Proof& proof) override;

 private:
  void DoSetupAfterWait();
  void ChangeMusic();
  void ChangeSet(AudioVolumes& set);
  void ChangeSelectedFadeIns(AudioVolumes& set);
  Ref<AudioVolumes> Set() const;
  Ref<Audio> HolderOfNewMusic();  // none if it plays already

  bool armed_ = false;

  BOOST_DESCRIBE_CLASS(AmbientAudioTrigger, (Component),
                       (ambientAudioTag, waitSeconds, reactivateOnDeath, changeVolumeFades,
                        volumeFades, playMusic, playMusicDeaf, stopMusic, fadeMusicIn, fadeMusicOut,
                        musicFadeSpeed, passNewMusicClipToMenu, crossFadeMainAudio, newMusic,
                        newMusicIndex, crossFadeTimeInSeconds, destroyOnCero, changeSelectedFadeIns,
                        setAmbientToSelective, fadeIns, startPlayWithRange, stopPlayWithRange,
                        playMinIndex, playMaxIndex, spawnNewAmbientAudio, fadeInAfterClip,
                        firstClipIndex, secondClipIndex, passedTimeToFadeIn, playSelfAudio,
                        audioSource, audioClip, loop, delay, cancelAndPlayNew, fadeSpecialMusicUp,
                        fadeSpecialMusicDown, specialMusicFadeSpeed, specialMusicVolumeIndex),
                       (DoSetup, DoSetupAfterWait, PassNewMusicClipToMenu, CrossFadeMainAudio,
                        SelectiveFadeIn_Hate_Chapter2, DestroyOnCero, FadeVolumeOut_VolumeIndex),
                       ())
};

// Puts another set in place of the one that is heard, which fades.
class AmbientAudioSpawn : public Component {
 public:
  Loaded<Template> newAmbientAudioPrefab;
  Ref<AmbientAudioTrigger> ambientAudiotrigger;  // acts on the new set at once, if there is one

  void SpawnNewAmbientMusicPrefab();

  void TriggerEnter(Collider&) override;

 private:
  bool spawned_ = false;

  BOOST_DESCRIBE_CLASS(AmbientAudioSpawn, (Component),
                       (newAmbientAudioPrefab, ambientAudiotrigger, SpawnNewAmbientMusicPrefab), (),
                       ())
};
