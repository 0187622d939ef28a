// The menu: it outlives every scene and keeps what the rest of the game asks about its course.
#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>

#include "engine/object/object.h"
#include "engine/sound/audio_source.h"

class AudioClip;
class Lexicon;
class Sprite;
class Template;
struct LoudClip;

class Menu : public Component {
 public:
  template <class T>
  using ByLetter = std::map<std::string, Loaded<T>, std::less<>>;

  enum MenuType { MAIN_MENU, GAME_MENU };

  static Ref<Menu> Instance();  // none in a chapter scene that was opened directly

  // ---- where the player is
  static inline int chapterNumber = 0;  // 0 is the prologue, 4 the epilogue
  static inline int segmentNumber = 0;  // within the chapter, from 0
  static inline int startSegment = 0;   // where the next chapter scene begins
  static bool IsIn(int chapter, int segment) {
    return chapterNumber == chapter && segmentNumber == segment;
  }
  static constexpr std::array<int, 4> chapterSegmentMaxIndex{8, 9, 15, 12};  // by chapter
  static int ActualSegmentIndex();  // counted over all chapters
  static int TotalSegmentCount();
  int segmentsAchieved = 0;  // so many can be chosen
  bool segmentPositionSet = false, shouldHaveAccessToAllSegments = false;
  static inline bool wordScramblerTutButtonTextShownDone = false;
  static inline bool gameStarted = false;
  static inline bool mMiniGame = false;
  static inline int mMiniGameSceneIndex = 0;  // 0 is the antonymizer, 1 the word hunter

  // ---- whether the menu is open
  static inline bool menuActive = true;
  static inline bool menuWasActive = false;  // as menuActive, but from the end of that frame on
  static inline bool menuIsLoading = false;
  static inline bool menuNotAllowed = false;
  MenuType menuType = MAIN_MENU;  // of this scene
  void ActivateMenu(bool condition, bool isClosedByUser);
  void TouchChapterButtonClicked();
  void TouchMiddleButtonClicked();  // plays the segment that is chosen
  void RestartMObile();             // plays the same one again
  void ResetAllProgress();
  // A chapter is played.
  bool MenuIsGameMenu() const { return gameStarted && menuType == GAME_MENU; }

  // ---- settings
  static inline float mVolume = 1;
  static inline float gamma = 1.25f, brightness = 0;
  static float GetGamma() { return gamma; }
  static float GetBrightness() { return brightness; }
  static Color GetDefaultChaptersBrightness() {
    return {0, 0, 0, 1};
  }  // the light of every chapter

  // ---- shared tables
  static const std::array<std::string, 26> letterStrings;  // "a" to "z"
  static inline ByLetter<Template> letterPrefabs;
  static inline ByLetter<Sprite> letterSprites, georgiaLetterSprites;
  static inline std::shared_ptr<Lexicon> mLexicon;

  // ---- music. It plays here because the menu outlives every scene. The game music fades up or
  // down, whichever was asked for last, for as long as a chapter is played; so does the special
  // music, which sounds on top of it. Speeds are in volume a second. Without a menu all is silent.
  enum AudioSourceRole { kMenuMusic, kMenuSounds, kGameMusic, kSpecialMusic };
  static inline std::array<Ref<AudioSource>, 4> audioSources;  // by their roles
  static inline float normalFadeSpeed = 0.3f, volumeChangeSpeed = 0.3f;

  static inline bool musicVolumeUp = false, musicVolumeDown = false;           // down goes first
  static void MusicVolumeUp(bool condition, float speed = volumeChangeSpeed);  // or down
  static void PlayMusic(bool setVolumneToCero);  // on from where it was paused, else from the start
  static void PlayMusicDeaf() { PlayMusic(true); }
  static void PauseMusic();
  static void StopMusic();
  static inline bool playingMusic = false;  // started, and neither stopped nor paused since

  static void LoadMainMusicAudio(bool play);  // the mixer's, unless it is that one already
  static void PassNewMusicClip(const LoudClip& newMusic);  // it becomes the mixer's, too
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

  void EnableMusicAudioSources(bool condition);
  void PlayMenuAudio();           // its own music
  void PlayMenuSound(int index);  // 1: another point; 2: it is chosen; 3: back
  void PlayDeathAudio();

  void Start() override;
  void Frame() override;

 private:
  void StartMusic();
  void StopMenuMusic();  // once a frame, until it has faded
  void FadeMusic();
  void PlayFromTable(AudioSourceRole role, int index, bool loop);

  static inline Ref<Menu> instance;

  static inline bool specialMusicVolumeUp = false, specialMusicVolumeDown = false;
  static inline int specialMusicVolumeIndex = 0;
  static inline float specialMusicVolumeChangeSpeed = 0;

  BOOST_DESCRIBE_CLASS(Menu, (Component), (PlayDeathAudio), (), ())
};
