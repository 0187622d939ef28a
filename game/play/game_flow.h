// The menu's object: it outlives every scene, takes the player from one to the next, and keeps his
// progress. What others ask about it stands in game/play/menu.h.
//
// It is one object over three subjects. What it does stands in game/flow (loads, input, settings),
// what it plays in menu_music.cpp there, what it offers and draws in game/ui.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/sound/audio_source.h"
#include "game/play/menu.h"

class MenuSegmentCuts;

class GameFlow : public Component, public Menu {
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
    RESTART_MESSAGE,
    EXIT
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
    FULL_SCREEN,
    MINI_GAMES,
    HELP,
    ACCOUNTPICKER
  };
  enum SpecialThemes { NONE, HALLOWEEN };

  static Ref<GameFlow> Instance();  // none in a chapter scene that was opened directly, unless:
  static inline bool comesAlong = false;  // whoever begins at a place finds the whole menu there
  static void ComeAlong(int chapter);     // each asks for it
  static bool KeepsProgress();            // there is a menu, and he is no visitor: see visits_

  // ---- how far he came; saved whenever it has changed
  int segmentsAchieved = 0;              // the highest number of a segment in the whole story
  void SetSegmentsAchieved(int number);  // for testers, who need not have been there
  bool shouldHaveAccessToAllSegments = false;
  bool isDemoMenu = false;                    // of an edition whose prologue is shorter
  void UpdateMenu(int chapter, int segment);  // he has entered it
  void LoadProgress();
  void SaveProgress(story::Place where = place());
  void SaveNextChapter(int chapter);         // whoever stops at the results goes on behind them
  void ResetCurrentChapterAfterGameEnded();  // the credits lead back to the beginning
  void ResetAllProgress();

  // ---- the menu
  static inline bool mMenuIsInitialized = false;
  MenuType menuType = MAIN_MENU;  // of this scene
  SubMenuType subMenuType = SubMenuType::NONE;
  // A chapter is played.
  bool MenuIsGameMenu() const { return gameStarted && menuType == GAME_MENU; }
  bool MenuIsMainMenu() const { return menuType == MAIN_MENU; }
  void MenuAsGameMenu() { menuType = GAME_MENU; }  // a chapter's world does that
  void InitMenu();                                 // once the main menu's scene is there
  void ResetMenu();         // as if the game had just been started: somebody else may play now
  void ReturnToMainMenu();  // when it is there again
  void ActivateMenu(bool open);
  void ContinueGame() { ActivateMenu(false); }

  // ---- the list that is shown
  std::vector<MenuPointIndex> menuIndexes;
  int selectionIndex = 0;
  bool drawMenuPoints = false;
  void DefineGameMenuPoints();
  void SwitchMenuActions();  // does what the selected point says
  void ResetSelection() { selectionIndex = 0; }
  void Select(int point);
  void SubMenuAsChapterSelection();
  // In the carousel, while it is open; it doesn't change where he plays.
  story::Place Chosen() const { return carousel_ ? carousel_->chosen : place(); }
  void ShowHint();  // for the place where the game waits
  static void HideHint();

  // ---- from scene to scene. Every way into play leads through an empty one, so that the old scene
  // has gone before the new one is built.
  enum class To { Segment, MiniGame, Title };
  void Leave(To where, story::Place place = {});  // whoever leaves says only where to
  static void EndPlay();  // nothing that holds it goes on: no board, page, pause or lesson
  void LoadEmptyScene() { Leave(To::Segment, {chapterNumber, startSegment}); }
  void LoadSceneFromEmptyManager();  // the second half of that way
  void LoadMainMenu() { Leave(To::Title); }
  void NotifyThatLoadingSceneIsDone();  // the new scene can be seen
  void RestartScene();                  // from its beginning, be it a segment or a mini game
  void TouchMiddleButtonClicked();      // plays the segment that was chosen
  void StartFromPrologue() { Leave(To::Segment); }
  void loadMiniGame() { Leave(To::MiniGame); }
  static void GoToRestartMenu(float fadeSpeed);  // the game has ended
  void ShowLogo();                               // and the menu comes back

  // ---- settings
  float mBrightnessMiddle = 1.25f;      // the gamma at which the picture is as it was drawn,
  float mBrightnessRange = 0.35f;       // and how far to both sides it can be set
  static void SetVolume(float volume);  // of everything, from now on
  void unlockMiniGames();
  static bool MiniGamesUnlocked();

  SpecialThemes specialTheme = NONE;  // how title and HUD are dressed
  bool ThemeIsHalloween() const { return specialTheme == HALLOWEEN; }

  // ---- the start: two logos before anything else
  std::array<Ref<Object>, 2> mLogos;
  Ref<Object> loadingObject;                          // a picture, while nothing else can be shown
  Ref<MenuSegmentCuts> menuSegmentCuts;               // pictures of the segments
  static inline bool chineseHealthNoticeOver = true;  // the logos wait for it
  bool BothLogosDrawnAtStart() const { return logos_shown_ == 2; }
  static inline bool restartmenu = false;  // the picture fades after the game's end
  static inline Color guiColor{0, 0, 0, 1};
  // Between two scenes: the empty page that was seen last.
  static inline Color page{0.965f, 0.925f, 0.831f};
  static inline float menuFadeSpeed = 0;

  // Pictures to judge a screen by, for whoever has some shown.
  Ref<Object> contrastSprites;
  static inline bool contrastSpritesActive = false;
  void ContrastSpritesActive(bool condition);

  // ---- for the publisher
  static void CallSDKTrackStage();

  // ---- what it plays
  void EnableMusicAudioSources(bool condition);
  void PlayMenuAudio();                        // its own music
  void PlayMenuSound(std::string_view sound);  // "move", "choose" or "back"
  void PlayDeathAudio();

  void Create() override;
  void Start() override;
  void Frame() override;
  void DrawGui() override;
  void Quit() override;

 private:
  void GoTo(story::Place place);
  void ForgetProgress();
  static void CheckToResetStats();
  Routine InitMenuAgain();

  // ---- menu_loads.cpp
  void LoadTransit();
  void LoadTitle();
  void LoadScene(const std::string& name);
  Routine WaitAndLoadScene(std::string name);
  void ShowLoading(bool show);

  // ---- menu_points.cpp
  friend struct MenuPoint;
  void DefineList(unsigned list);
  void DefineUsedMainMenuPoints();
  void DefineSettings();
  void ShowPage(SubMenuType page);
  void GoBackToMainMenu();
  void GoBackToSettings();

  // ---- menu_input.cpp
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
  void PaleIntoPage() const;
  void FadeToRestartMenu();

  // ---- game/ui/menu_pages.cpp
  void DrawMenu();

  // ---- menu_music.cpp
  void StopMenuMusic();  // once a frame, until it has faded
  void PlayFromTable(AudioSourceRole role, std::string_view name, bool loop);

  static inline Ref<GameFlow> instance;

  // Play began at a place. How far he comes from there isn't kept, until he has been at the title.
  bool visits_ = false;
  story::Place saved_;  // as the store knows it
  int saved_achieved_ = 0;
  struct Carousel {
    story::Place chosen;
    std::optional<story::Place> draggedFrom;  // by a finger
  };
  std::optional<Carousel> carousel_;  // while it is open
  Running resets_;
  int last_point_ = 0, last_setting_ = 0;  // selected when its list was left
  bool skip_input_ = false;                // what led here is not heard again
  bool first_startup_ = false;             // the picture's brightness is set before anything else
  int logos_shown_ = 0;
  bool nothing_shown_ = true;  // between the logos
  float paled_ = 0;            // how far the title has become the page that the story begins on

  BOOST_DESCRIBE_NESTED_ENUM(SpecialThemes, NONE, HALLOWEEN)
  BOOST_DESCRIBE_CLASS(GameFlow, (Component),
                       (shouldHaveAccessToAllSegments, isDemoMenu, specialTheme, mBrightnessMiddle,
                        mBrightnessRange, loadingObject, contrastSprites, ContrastSpritesActive,
                        ResetMenu, ShowLogo, PlayDeathAudio),
                       (), ())
};
