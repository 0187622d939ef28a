// What everybody asks about the course of the game: where the player is in the story, whether the
// menu is open, what he has set, and which music accompanies him. GameFlow, which takes him from
// one scene to the next, and the music player in game/sound keep it.
#pragma once
#include <array>
#include <memory>
#include <string>

#include "engine/object/object.h"
#include "engine/sound/audio_source.h"
#include "game/play/story.h"

class AudioClip;
class Lexicon;
struct LoudClip;

struct Menu {
  // ---- where the player is
  static inline int chapterNumber = 0;  // 0 is the prologue, 4 the epilogue
  static inline int segmentNumber = 0;  // its place in the chapter's list, from 0
  static inline int startSegment = 0;   // where the next chapter scene begins
  static story::Place place() { return {chapterNumber, segmentNumber}; }
  static bool BeginsChapter() { return segmentNumber == 0; }
  static int ActualSegmentIndex() { return story::NumberOf(place()); }
  static int TotalSegmentCount() { return story::Count(); }
  static bool InSolidSegment() { return !mMiniGame && place() == story::Find("solid"); }
  static std::string GetSDKSegment() { return story::Stage(place()); }  // for the publisher
  static inline bool gameStarted = false;
  static inline bool mMiniGame = false;
  static inline int mMiniGameSceneIndex = 0;  // 0 is the antonymizer, 1 the word hunter
  static bool IsWordHunt() { return mMiniGame && mMiniGameSceneIndex == 1; }

  // ---- the prologue teaches the scrambler in one of its segments
  static inline std::string lesson = "catwalk";
  static int wSTutorialSegmentNumber();  // -1: nobody teaches it, and everybody knows it
  static inline bool wordScramblerTutButtonTextShownDone = false;
  static bool ScrambleTutSegmentReached();
  static bool InScrambleTutSegment();
  static bool ScrambleTutSegmentPassed();
  static void ScramblerTutorialDone(bool done) { wordScramblerTutButtonTextShownDone = done; }

  // ---- whether the menu is open. A chapter that was opened without one plays on.
  static bool Exists();
  static bool IsOpen() { return menuActive && Exists(); }
  static inline bool menuActive = true;
  static inline bool menuWasActive = false;  // as menuActive, but from the end of that frame on
  static inline bool menuIsLoading = false;

  static inline bool isLoggedIn = false;  // the publisher knows who plays

  // ---- settings
  static inline float gamma = 1.25f, brightness = 0, tmpGamma = gamma;  // the last while it is set
  static inline float mVolume = 1;
  static inline bool WorldScramblerIcon = true;
  static bool IsWorldScramblerIcon() { return WorldScramblerIcon; }
  static float GetGamma() { return gamma; }
  static float GetBrightness() { return brightness; }
  static Color GetDefaultChaptersBrightness() { return {0, 0, 0, 1}; }  // the light of each of them

  static inline std::shared_ptr<Lexicon> mLexicon;  // read once, for the whole run

  // ---- music: game/flow/menu_music.cpp. The menu plays it, across all scenes, and a chapter that
  // was opened without one does it by itself. The game music fades up or down, as the level has
  // wished last, for as long as a chapter is played, and makes room for whoever asks for that: see
  // Stage::hushed. The special music sounds on top of it. Speeds are in volume a second.
  static void StartMusic(Object& player);
  static void FadeMusic();  // once a frame
  enum AudioSourceRole { kMenuMusic, kMenuSounds, kGameMusic, kSpecialMusic, kOldMusic };
  static inline std::array<Ref<AudioSource>, 5> audioSources;  // by their roles
  static inline float normalFadeSpeed = 0.3f;
  static inline float volumeChangeSpeed = 0.3f;  // 0: it stays as it is

  static inline bool musicVolumeUp = false;
  static void MusicVolumeUp(bool condition, float speed = volumeChangeSpeed);  // or down
  static void PlayMusic(bool setVolumneToCero);  // on from where it was paused, else from the start
  static void PlayMusicDeaf() { PlayMusic(true); }
  static void PauseMusic();
  static void StopMusic();
  static inline bool playingMusic = false;  // started, and neither stopped nor paused since

  static void LoadMainMusicAudio(bool play);  // the mixer's, unless it is that one already
  static void PassNewMusicClip(const LoudClip& newMusic);  // it becomes the mixer's, too
  // The new one begins silent. The old one fades, or at a speed of 0 plays to its end.
  static void ChangeMusic(const LoudClip& newMusic, float speed);
  static Loaded<AudioClip> MusicAudioClip();
  static float MusicPlayTime();
  static float MusicVolume();
  static bool MusicIsPlaying(const Loaded<AudioClip>& myAudioClip);  // or is loaded, at least

  static void SpecialMusicVolumeUp(bool condition, int volumeIndex, float speed);  // or down
  static void LoadSpecialMusicAudio(const LoudClip& newMusic, bool loop);
  static void PlaySpecialMusic();
  static void PlaySpecialMusicDeaf();
  static bool SpecialMusicIsPlaying();
  static void StopSpecialMusic();

 protected:
  static inline bool specialMusicVolumeUp = false;
  static inline int specialMusicVolumeIndex = 0;
  static inline float specialMusicVolumeChangeSpeed = 0, oldMusicFadeSpeed = 0;
};
