// The HUD of the touch screen: what the player's thumbs find in play, and the sheets that hang over
// the paused game. It outlives every scene; a second one makes way for the first. Where there is
// none, as on a desktop, the static calls do nothing.
//
// hud_play.cpp holds the buttons and the nested pause, hud_panel.cpp the sheets, and what a scene
// gives it stands in templates/hud.json.
#pragma once
#include <string>

#include "game/play/hud.h"

class ChapterResultPanel;
class Image;
class QuotePanelManager;
class Sprite;
class Text;
class ToggleButton;

class MobileManager : public Hud {
 public:
  static Ref<MobileManager> Instance();

  // ---- pause
  void PauseGame() override;
  void ResumeGameFromPause() override;
  void ResetPause();  // play goes on, whoever has asked

  // ---- the arrows
  void UpArrowDown();  // lets go by itself soon
  void UpArrowUp() { upArrow = false; }
  bool ThrowAllowed() const;  // up means a throw now
  void LetGoOfControls() override;
  void ResetJoystickTouch() override;

  // ---- the buttons in play
  Ref<Image> hintImg;
  Ref<Image> jumpAnswer;  // over the faded jump button, where he can leap all the same
  void FadetoggleActionButton() override;
  void ToggleActionButton() override;  // these three are what a finger does
  void ActivateJumpButton();
  void ActivateScrambleButton();

  // ---- the lesson about the word scrambler
  void ConfirmWSTutorial() override;  // he has moved a letter; he has closed the board
  void LeaveWSTutorial() override;

  // ---- the menu sheet and those behind it. Exactly one is shown while it is open.
  Ref<Object> mainMenu, mainmenuButtons, resetMenu, leaveMenu, segmentSelector, journal;
  bool isInSegmentSelector() const { return segmentSelector && segmentSelector->active(); }
  void CloseSheets();  // whoever leaves the play leaves its pages, pauses and lessons
  void ActivateMainMenu();
  void DeactivateMainmenu();
  void ActivateSegmentSelector();
  void SetChapterText(const std::string& name, int chapterIndex);
  void SetSegmentText(int segmentIndex);
  void SelectSegment();   // plays the one that is shown
  Ref<Object> miniGames;  // their prints, beside the segments once all of these were played
  void PlayMiniGame(int number);
  void ExitSegmentSelector(bool resetSegmentIndex);
  void ActivateJournal();
  void ExitJournal();
  void ActivateResetMenu();
  void ExitResetMenu();  // back to the menu, from either question
  void ResetProgress();
  void ActivateLeaveMenu();  // a publisher asks this himself
  void LeaveGame();
  void RetryPressed() override;
  void SoundToggle();
  void ToggleQuality() { Hud::ToggleQuality(); }  // its button steps on by itself
  void RateUs();
  void ShareButtonPress();
  void ShareQuoteScreenshot();
  void ShareEndOfChapterScreenshot();

  // ---- hints
  Ref<Object> hintMenu;
  void ActivateHintMenu();
  void DeactivateHintMenu();
  void ConfirmHintTutorial();  // it was read; a hint comes next
  void DeactivateHintTutorial();
  void ResetHintMenu();
  void ShowHintButtonAnim();
  void HideHintButtonAnim();
  void ShowHintTutorialAnim();

  // ---- what else sits on its object
  Ref<ChapterResultPanel> chapterresult;
  Ref<QuotePanelManager> quotePanelManager;

  void RestartGameAftercredits();  // whoever reads them has seen enough

  void Create() override;
  void Start() override;
  void Late() override;

 private:
  Routine InputDelay() { return CustomInputDelay(0.5f); }
  Routine CustomInputDelay(float waitTime);
  void HoldTime();  // while somebody has asked for a pause
  void ShowButtons();
  void ShowPlayButtons(bool shown);
  void ShowWhatHandsDo();
  void ShowScrambleButton();
  void TakeEarlyPress();
  bool PressesAnew();
  bool OpensFirstBoard(bool presses);
  void EndActionLesson();
  void PassHintLesson();
  void ShowSheet(const Ref<Object>& sheet);  // of the menu's
  void CloseLesson(Lesson next);             // about the word scrambler
  void FreeHim();                            // whom it has held
  void BeginAnew();                          // after all progress was thrown away
  void UpdateSoundButton();
  void Share(bool quotation);

  bool isInCreditsScene = false;  // there it has no menu
  bool isWaiting = false;         // some buttons pause after a press
  bool pushes_ = false;           // the stick
  bool points_at_hint_ = false;   // and the play waits for him
  double pointed_at_hint_ = 0;    // when it began to, in real time
  bool plays_on_ = false;         // though it points
  double lesson_began_ = 0;       // about the word scrambler
  bool pressed_in_lesson_ = false;
  bool buttons_shown_ = true;
  double pressed_early_ = -1;  // the action button, in real time
  float winks_ = 0;            // so long its scrambler has been other than it looks
  double returns_ = 0;         // when the buttons do, in real time
  Ref<Object> fixedJoysticks, touchJoystick;
  Ref<Image> backImg, titleImage, soundButton;
  Ref<Text> segmentName, segmentText, foundQuotations;
  Ref<Object> wsTutorialSwipe, firstWsTutorialText, secondWsTutorialText;
  Ref<Object> m_HighendSettings, m_LowendSettings;
  Ref<ToggleButton> m_QualityToggle;
  Loaded<Sprite> chineseTitle, soundOnSprite, soundOffSprite;

  BOOST_DESCRIBE_CLASS(
      MobileManager, (Hud),
      (hintImg, jumpAnswer, mainMenu, mainmenuButtons, resetMenu, leaveMenu, segmentSelector,
       journal, miniGames, hintMenu, UpArrowDown, UpArrowUp, ToggleActionButton, ActivateJumpButton,
       ActivateScrambleButton, ConfirmWSTutorial, ActivateMainMenu, DeactivateMainmenu,
       ActivateSegmentSelector, SelectSegment, PlayMiniGame, ExitSegmentSelector, ActivateJournal,
       ExitJournal, ActivateResetMenu, ExitResetMenu, ResetProgress, ActivateLeaveMenu, LeaveGame,
       RetryPressed, SoundToggle, ToggleQuality, RateUs, ShareButtonPress, ShareQuoteScreenshot,
       ShareEndOfChapterScreenshot, ActivateHintMenu, DeactivateHintMenu, ConfirmHintTutorial,
       DeactivateHintTutorial, RestartGameAftercredits, PauseGame, ResumeGameFromPause, ResetPause,
       ShowHintButtonAnim, HideHintButtonAnim, ShowHintTutorialAnim),
      (),
      (isInCreditsScene, fixedJoysticks, touchJoystick, backImg, titleImage, soundButton,
       segmentName, segmentText, foundQuotations, wsTutorialSwipe, firstWsTutorialText,
       secondWsTutorialText, m_HighendSettings, m_LowendSettings, m_QualityToggle, chineseTitle,
       soundOnSprite, soundOffSprite))
};
