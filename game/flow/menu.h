// The menu: it outlives every scene, takes the player from one to the next, and keeps what the rest
// of the game asks about its course.
//
// It is one object over three subjects. What it does stands in game/flow (loads, points, settings),
// what it plays in game/sound/menu_music.cpp, what it draws in game/ui.
#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/sound/audio_source.h"
#include "game/flow/story.h"

class AudioClip;
class Lexicon;
class MenuSegmentCuts;
struct LoudClip;

class Menu : public Component {
 public:
  enum MenuType { MAIN_MENU, GAME_MENU };
  enum class SubMenuType {
    NONE,  // the list of points
    CONTROLS,
    CHAPTER_SELECTION,
    CREDITS,
    HINT,
    SETTINGS,
    BRIGHTNESS,
    SCRAPBOOK,
    RESET_ALL_PROGRESS,
    STATS,
    LOW_SYSTEM_MESSAGE,
    MINI_GAMES,
    HELP,
    RESTART_MESSAGE
  };
  enum class MenuPointIndex {
    START,
    CONTROLS,
    RESTART,
    SETTINGS,
    MAIN_MENU,
    CHAPTER_SELECTION,
    CREDITS,
    SCRAPBOOK,
    EXIT,
    RESUME,
    BRIGHTNESS,
    RESETPROGRESS,
    WORLDSCRAMBLER_ON_OFF,
    STATS,
    GRAPHICS_SETTINGS,
    DISPLAY_SETTINGS,
    VOLUME_SETTINGS,
    VSYNC_ON_OFF,
    MINI_GAMES,
    HELP
  };

  static Ref<Menu> Instance();  // none in a chapter scene that was opened directly

  // ---- where the player is
  static inline int chapterNumber = 0;  // 0 is the prologue, 4 the epilogue
  static inline int segmentNumber = 0;  // within the chapter, from 0
  static inline int startSegment = 0;   // where the next chapter scene begins
  static bool IsIn(int chapter, int segment) {
    return chapterNumber == chapter && segmentNumber == segment;
  }
  static story::Place place() { return {chapterNumber, segmentNumber}; }
  static constexpr const std::array<int, 4>& chapterSegmentMaxIndex = story::kLastSegment;
  static inline bool gameStarted = false;
  static inline bool mMiniGame = false;
  static inline int mMiniGameSceneIndex = 0;  // 0 is the antonymizer, 1 the word hunter

  // ---- how far he came; saved whenever it has changed
  int segmentsAchieved = 0;  // the highest number of a segment in the whole story
  bool shouldHaveAccessToAllSegments = false;
  void UpdateMenu(int chapter, int segment);  // he has entered it
  void LoadProgress();
  void SaveProgress();
  void ResetCurrentChapterAfterGameEnded();  // the credits lead back to the beginning
  void ResetAllProgress();
  static int ActualSegmentIndex() { return story::NumberOf(place()); }
  static int TotalSegmentCount() { return story::Count(); }

  // ---- the prologue teaches the scrambler in one of its segments
  static constexpr int wSTutorialSegmentNumber = 5;
  static inline bool wordScramblerTutButtonTextShownDone = false;
  static bool ScrambleTutSegmentReached();
  static bool InScrambleTutSegment();
  static bool ScrambleTutSegmentPassed();
  static void ScramblerTutorialDone(bool done) { wordScramblerTutButtonTextShownDone = done; }

  // ---- whether the menu is open
  static inline bool menuActive = true;
  static inline bool menuWasActive = false;  // as menuActive, but from the end of that frame on
  static inline bool menuIsLoading = false;
  static inline bool menuNotAllowed = false;
  static inline bool loadingMainMenu = false;
  static inline bool mMenuIsInitialized = false;
  MenuType menuType = MAIN_MENU;  // of this scene
  SubMenuType subMenuType = SubMenuType::NONE;
  // A chapter is played.
  bool MenuIsGameMenu() const { return gameStarted && menuType == GAME_MENU; }
  bool MenuIsMainMenu() const { return menuType == MAIN_MENU; }
  void MenuAsGameMenu() { menuType = GAME_MENU; }  // a chapter's world does that
  void InitMenu();                                 // once the main menu's scene is there
  void ReturnToMainMenu();                         // when it is there again
  void ActivateMenu(bool open, bool isClosedByUser);
  void ContinueGame() { ActivateMenu(false, false); }

  // ---- the list that is shown
  std::vector<MenuPointIndex> menuIndexes;
  int selectionIndex = 0;
  bool drawMenuPoints = false;
  void DefineGameMenuPoints();
  void SwitchMenuActions();  // does what the selected point says
  void ResetSelection() { selectionIndex = 0; }
  void SubMenuAsChapterSelection();
  void ShowHint();  // for the place where the game waits

  // ---- from scene to scene. Every way into play leads through an empty one, so that the old scene
  // has gone before the new one is built.
  void LoadEmptyScene();             // to where startSegment and chapterNumber say
  void LoadSceneFromEmptyManager();  // the second half of that way
  void LoadMainMenu();
  void NotifyThatLoadingSceneIsDone();  // the new scene can be seen
  void RestartScene();                  // from the segment's beginning
  void RestartMObile();
  void TouchMiddleButtonClicked();  // plays the segment that was chosen
  void StartFromPrologue();
  void loadMiniGame();
  static void GoToRestartMenu(float fadeSpeed);  // the game has ended

  // ---- settings
  static inline float gamma = 1.25f, brightness = 0, tmpGamma = gamma;  // the last while it is set
  static constexpr float mBrightnessMiddle = 1.25f, mBrightnessRange = 0.35f;
  static inline float mVolume = 1;
  static inline bool WorldScramblerIcon = true;
  static float GetGamma() { return gamma; }
  static float GetBrightness() { return brightness; }
  static void SetVolume(float volume);  // of everything, from now on
  static Color GetDefaultChaptersBrightness() {
    return {0, 0, 0, 1};
  }  // the light of every chapter
  void unlockMiniGames();
  static bool MiniGamesUnlocked();

  // ---- the start: two logos before anything else
  std::array<Ref<Object>, 2> mLogos;
  Ref<Object> loadingObject;             // a picture, while nothing else can be shown
  Ref<MenuSegmentCuts> menuSegmentCuts;  // pictures of the segments
  bool BothLogosDrawnAtStart() const { return logos_shown_ == 2; }
  static inline bool restartmenu = false;  // the picture fades after the game's end
  static inline Color guiColor{0, 0, 0, 1};
  static inline float menuFadeSpeed = 0;

  // ---- for the publisher
  static std::string GetSDKSegment() { return story::Stage(place()); }
  static void CallSDKTrackStage();

  static inline std::shared_ptr<Lexicon> mLexicon;  // read once, for the whole run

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

  void Create() override;
  void Start() override;
  void Frame() override;
  void DrawGui() override;
  void Quit() override;

 private:
  void GoTo(story::Place place);

  // ---- menu_loads.cpp
  void LoadScene(int index);
  Routine WaitAndLoadScene(int index);
  void ShowLoading(bool show);
  void ShowHud(bool show);

  // ---- menu_points.cpp
  void DefineUsedMainMenuPoints();
  void DefineSettings();
  void ShowPage(SubMenuType page);
  void GoBackToMainMenu();
  void GoBackToSettings();
  void ReadInput();
  void GoThroughIndexes();
  void GoThroughSegmentIndexes();
  void ReadPage();
  void Confirm();
  void ShowChosenSegment() const;
  bool PlayerRequestedMenuActivation() const;

  // ---- menu_settings.cpp
  void LoadSettings();
  void ConfirmGamma();
  void SwitchGraphicSettings();
  void SwitchWorldScramblerOnOff();
  void checkToUnlockMiniGames();
  static void checkForRemovedWords();

  // ---- game/ui/logos.cpp
  Routine DrawLogosFor();
  void DrawLogos();
  void FadeToRestartMenu();
  void ShowLogo();  // the menu comes back after the game's end

  // ---- game/ui/menu_pages.cpp
  void DrawMenu();

  // ---- game/sound/menu_music.cpp
  void StartMusic();
  void StopMenuMusic();  // once a frame, until it has faded
  void FadeMusic();
  void PlayFromTable(AudioSourceRole role, int index, bool loop);

  static inline Ref<Menu> instance;

  story::Place saved_;  // as the store knows it
  int saved_achieved_ = 0;
  bool browsing_ = false;  // the carousel is open; whoever leaves it goes on from here:
  story::Place before_browsing_;
  bool dragging_ = false;  // a finger moves the carousel, from here:
  story::Place drag_origin_;
  int last_point_ = 0, last_setting_ = 0;  // selected when its list was left
  bool skip_input_ = false;                // what led here is not heard again
  bool first_startup_ = false;             // the picture's brightness is set before anything else
  int logos_shown_ = 0;
  bool nothing_shown_ = true;  // between the logos

  static inline bool specialMusicVolumeUp = false, specialMusicVolumeDown = false;
  static inline int specialMusicVolumeIndex = 0;
  static inline float specialMusicVolumeChangeSpeed = 0;

  BOOST_DESCRIBE_CLASS(Menu, (Component),
                       (shouldHaveAccessToAllSegments, loadingObject, PlayDeathAudio, ShowLogo), (),
                       ())
};
