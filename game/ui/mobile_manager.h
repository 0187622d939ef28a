// The HUD of the touch screen: what the player's thumbs find in play, and the sheets that hang over
// the paused game. It outlives every scene; a second one makes way for the first. Where there is
// none, as on a desktop, the static calls do nothing.
//
// hud_play.cpp holds the buttons and the nested pause, hud_panel.cpp the sheets, and what a scene
// gives it stands in templates/hud.json.
#pragma once
#include <string>

#include "engine/object/event.h"
#include "engine/resources/resources.h"

class ChapterResultPanel;
class Game_Stats_Manager;
class Image;
class QuotePanelManager;
class Sprite;
class Text;
class ToggleButton;

class MobileManager : public Component {
 public:
  static inline Ref<MobileManager> Instance;

  // ---- how much the device is asked to draw. It is the player's choice, except on a weak one.
  enum QUALITY_MODE { HIGH, LOW };
  static inline QUALITY_MODE m_Quality = HIGH;  // as it was last asked for or set
  static inline Event<> OnQualityChanged;
  static QUALITY_MODE GetQualityMode();
  static bool IsWeakSystem();
  static void ToggleQuality();

  // ---- pause. Time and sound stand still until everybody who asked for it has resumed.
  int pauseIndex = 0;
  void PauseGame();
  void ResumeGameFromPause();
  void ResetPause();  // play goes on, whoever has asked

  // ---- the arrows, held down by the fixed joystick or by buttons
  bool useDpad = false;  // they stand in for the touch joystick
  bool upArrow = false, downArrow = false, leftArrow = false, rightArrow = false;
  void RightArrowDown() { rightArrow = true; }
  void RightArrowUp() { rightArrow = false; }
  void LeftArrowDown() { leftArrow = true; }
  void LeftArrowUp() { leftArrow = false; }
  void UpArrowDown();  // lets go by itself soon
  void UpArrowUp() { upArrow = false; }
  void DownArrowDown() { downArrow = true; }
  void DownArrowUp() { downArrow = false; }
  void ResetValues() { upArrow = downArrow = leftArrow = rightArrow = false; }
  bool ThrowAllowed() const;                                      // up means a throw now
  void AllowTouchControl(bool condition, bool resetMoveButtons);  // lets go of stick and buttons
  void ResetJoystickTouch();  // takes the stick out of the player's hand

  // ---- the buttons in play. Faded ones ignore the finger.
  static inline bool visible = true;  // they are wanted; they follow after a wait
  bool actionButtonPressed = false;
  bool actionButtonfaded = true, actionButtonfadeAllowed = true;
  bool scrambleButtonfaded = true, jumpButtonfaded = false;
  Ref<Image> actionButton, actionButton2, scrambleButton, jumpButton, menuButton, hintImg;
  Loaded<Sprite> actionSprite, liftSprite, throwSprite, discardSprite;  // what they can show
  static void ShowControls(bool condition);  // all of them at once, whatever each is to look like
  static void SetUIVisible(bool value, float timeToWait);
  static void SetPlayButtonsActiveFromCinematic(bool condition, float timeToWait);
  static void SetUpArrorActive(bool condition);
  static void SetDownArrorActive(bool condition);
  static void FadeJumpButton(bool condition);
  static void ActivateAction2Button(bool condition);
  static void ShowWalkingButtons();  // the hero's hands are free
  static void SetButtonActive(const Ref<Image>& button, bool condition);
  void FadetoggleActionButton();
  void FadetoggleScramblerButton();
  void ShowActionButton();
  void SetJumpButtonActive();
  void ToggleActionButton();  // these three are what a finger does
  void ActivateJumpButton();
  void ActivateScrambleButton();

  // ---- the lesson about the word scrambler
  bool isInWSTutorial = false, wsTutorialDone = false;
  Ref<Object> hintFinger;
  void ConfirmWSTutorial();

  // ---- the menu sheet and those behind it. Exactly one is shown while it is open.
  Ref<Object> mainMenu, mainmenuButtons, resetMenu, segmentSelector, journal;
  bool isInSegmentSelector = false;
  void ActivateMainMenu();
  void DeactivateMainmenu();
  void ActivateSegmentSelector();
  void SetChapterText(const std::string& name, int chapterIndex);
  void SetSegmentText(const std::string& name, int segmentIndex);
  void SelectSegment();  // plays the one that is shown
  void ExitSegmentSelector(bool resetSegmentIndex);
  void ExitSegmentSelector(bool resetSegmentIndex, bool resetValue);
  void ActivateJournal();
  void ExitJournal();
  void ActivateResetMenu();
  void ExitResetMenu();
  void ResetProgress();
  void RetryPressed();
  void SoundToggle();
  void QualityToggle();
  void RateUs();
  void ShareButtonPress();
  void ShareQuoteScreenshot();
  void ShareEndOfChapterScreenshot();

  // ---- hints
  Ref<Object> hintMenu;
  bool hintMenuIsActive = false;
  void ActivateHintMenu();
  void DeactivateHintMenu();
  void DeactivateHintTutorial();
  void ResetHintMenu();
  void ShowHintButtonAnim();
  void HideHintButtonAnim();
  void ShowHintTutorialAnim();

  // ---- what else sits on its object
  Ref<ChapterResultPanel> chapterresult;
  Ref<QuotePanelManager> quotePanelManager;
  Ref<Game_Stats_Manager> gameStatsManager;

  bool isInDebugMode = false;  // all segments and quotations count as reached
  void UnlockAllSegmentsAndQuotes();
  void RevertUnlockAllSegmentsAndQuotes();
  void RestartGameAftercredits();

  void Create() override;
  void Start() override;
  void Late() override;

 private:
  Routine SetPlayButtonsActive(bool condition, float time);
  Routine DelayedHintButtonChanger(bool condition);
  Routine InputDelay() { return CustomInputDelay(0.5f); }
  Routine CustomInputDelay(float waitTime);
  void ShowScrambleButton(bool condition);
  void ShowHintButton(bool condition);
  bool OpensFirstBoard();
  void EndActionLesson();
  void ShowSheet(const Ref<Object>& sheet);  // of the menu's
  void UpdateSoundButton();
  void LeaveBoards();
  void Share(bool quotation);

  bool isInCreditsScene = false;  // there it has no menu
  bool isWaiting = false;         // some buttons pause after a press
  bool pushes_ = false;           // the stick
  double lesson_began_ = 0;       // about the word scrambler
  bool pressed_in_lesson_ = false;
  bool wsTutorialFirstScreen = true;
  int visibilityAsked = 0, visibilityShown = 0;  // the newest request wins
  Ref<Object> allPlayButtons, fixedJoysticks, touchJoystick;
  Ref<Image> upArrowImg, downArrowImg, backImg, titleImage, soundButton;
  Ref<Text> segmentName, segmentText, foundQuotations;
  Ref<Object> wsTutorialSwipe, firstWsTutorialText, secondWsTutorialText;
  Ref<Object> m_HighendSettings, m_LowendSettings;
  Ref<ToggleButton> m_QualityToggle;
  Loaded<Sprite> chineseTitle, soundOnSprite, soundOffSprite;

  BOOST_DESCRIBE_CLASS(
      MobileManager, (Component),
      (useDpad, actionButton, actionButton2, scrambleButton, jumpButton, menuButton, hintImg,
       actionSprite, liftSprite, throwSprite, discardSprite, hintFinger, mainMenu, mainmenuButtons,
       resetMenu, segmentSelector, journal, hintMenu, RightArrowDown, RightArrowUp, LeftArrowDown,
       LeftArrowUp, UpArrowDown, UpArrowUp, DownArrowDown, DownArrowUp, ToggleActionButton,
       ActivateJumpButton, ActivateScrambleButton, ConfirmWSTutorial, ActivateMainMenu,
       DeactivateMainmenu, ActivateSegmentSelector, SelectSegment, (void(bool))ExitSegmentSelector,
       ActivateJournal, ExitJournal, ActivateResetMenu, ExitResetMenu, ResetProgress, RetryPressed,
       SoundToggle, QualityToggle, RateUs, ShareButtonPress, ShareQuoteScreenshot,
       ShareEndOfChapterScreenshot, ActivateHintMenu, DeactivateHintMenu, DeactivateHintTutorial,
       RestartGameAftercredits, UnlockAllSegmentsAndQuotes),
      (),
      (isInCreditsScene, allPlayButtons, fixedJoysticks, touchJoystick, upArrowImg, downArrowImg,
       backImg, titleImage, soundButton, segmentName, segmentText, foundQuotations, wsTutorialSwipe,
       firstWsTutorialText, secondWsTutorialText, m_HighendSettings, m_LowendSettings,
       m_QualityToggle, chineseTitle, soundOnSprite, soundOffSprite))
};
