// The sheets that the HUD hangs over the paused game: menu, segments, journal, and the question
// before all progress is lost.
#include "engine/animation/animator.h"
#include "engine/log.h"
#include "engine/sound/loudspeaker.h"
#include "engine/ui/rect_transform.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/object_tree.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/foundation/switches.h"
#include "game/hero/hero_events.h"
#include "game/platform/platform_services.h"
#include "game/platform/quotation_manager.h"
#include "game/platform/sdk_bridge.h"
#include "game/play/game_flow.h"
#include "game/play/hero.h"
#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/quotations/journal.h"
#include "game/quotations/quote_panel.h"
#include "game/scrambler/word_scrambler.h"
#include "game/ui/hint_menu.h"
#include "game/ui/mobile_manager.h"
#include "game/ui/mobile_tutorial.h"
#include "game/ui/screenshot.h"
#include "game/ui/toggle_button.h"

namespace {

constexpr float kUsualHeight = 720;  // units of a canvas on 16:9
// Animator flag that remembers whether the hint button is meant to be there; the triggers only
// start its movements.
constexpr const char* kOffered = "offered";

// Looked up anew at each call and not checked: the HUD must have a "Hint_Button" with an Animator
// somewhere below it.
Animator& HintButton() {
  return *ExtensionMethods::FindDeepChild(MobileManager::Instance()->object(), "Hint_Button")
              ->Get<Animator>();
}

}  // namespace

// Keeps at most one of the five sheets on. Callers name the one they want and needn't know which
// was open before.
void MobileManager::ShowSheet(const Ref<Object>& sheet) {
  for (const Ref<Object>& other : {mainmenuButtons, resetMenu, leaveMenu, segmentSelector, journal})
    Switch(other, other == sheet);
}

// ---- the menu ------------------------------------------------------------------------------

void MobileManager::ActivateMainMenu() {
  Log::Game("Activate main menu");
  Switch(allPlayButtons, false);
  // A finger may still be on the stick when the buttons go; without this its last values would
  // stay in force behind the menu.
  LetGoOfControls();
  Switch(mainMenu, true);
  Switch(backImg, true);
  ShowSheet(mainmenuButtons);
  UpdateSoundButton();
}

void MobileManager::DeactivateMainmenu() {
  Log::Game("Exitting Main Menu while Hero ", !Hero::heroIsScrambling ? "in normal gameplay"
                                              : isInWSTutorial()      ? "is in WS Tutorial"
                                                                      : "is Scrambler");
  Switch(allPlayButtons, true);
  Switch(mainMenu, false);
}

void MobileManager::UpdateSoundButton() {
  const SaveGameWrapper& store = SaveGameWrapper::getInstance();
  // A store without "volume" counts as sound on, so a new player sees the right picture.
  bool on = !store.HasKey("volume") || store.GetFloat("volume") > 0;
  if (soundButton) soundButton->sprite = on ? soundOnSprite : soundOffSprite;
}

void MobileManager::SoundToggle() {
  if (isWaiting) return;
  SaveGameWrapper& store = SaveGameWrapper::getInstance();
  // Only a stored 0 counts as off. A missing key or 0.4 goes to 0 at the first press, and the next
  // one gives 1, not 0.4 again.
  bool off = store.HasKey("volume") && store.GetFloat("volume") == 0;
  Menu::mVolume = off ? 1.0f : 0.0f;
  store.SetFloat("volume", Menu::mVolume);
  Loudspeaker::SetVolume(Menu::mVolume);
  UpdateSoundButton();
  Run(InputDelay());
}

// The lesson is given again, and the settings have gone with the progress.
void MobileManager::BeginAnew() {
  // ToCome isn't final: ShowPlayButtons turns it into Done where the segment that teaches the
  // scrambler has been passed.
  CloseLesson(Lesson::ToCome);
  if (Tutorial_Mobile::Instance) Tutorial_Mobile::Instance->tutorialFinished = false;
  if (m_QualityToggle) m_QualityToggle->InitWithState(GetQualityMode());
}

// ---- segments ------------------------------------------------------------------------------

void MobileManager::ActivateSegmentSelector() {
  Ref<GameFlow> menu = GameFlow::Instance();
  // Leaves before anything is switched, so without a GameFlow the main menu stays as it was.
  if (!menu) return;
  Switch(backImg, false);
  Log::Game("Menu segmentsAchieved: ", menu->segmentsAchieved,
            " SegmentnUmber: ", Menu::ActualSegmentIndex());
  menu->ActivateMenu(true);
  ShowSheet(segmentSelector);
  Switch(miniGames, GameFlow::MiniGamesUnlocked());
  if (!segmentName) return;
  // The prints grow with the height of the screen, and what is written on them does so, too.
  float size = object().Get<RectTransform>()->rect().height / kUsualHeight;
  // Scales the parent, so that the print and its writing keep their proportions: a canvas 1080
  // units high gives 1.5.
  segmentName->object().parent()->transform().SetLocalScale({size, size, 1});
}

void MobileManager::SetChapterText(const std::string& name, int chapterIndex) {
  if (segmentName) segmentName->text = name;
  if (foundQuotations)
    foundQuotations->text =
        Log::Join("“ ", QuotationManager::GetNumberOfQuotationsFoundForChapter(chapterIndex), " / ",
                  QuotationManager::GetNumberOfQuotationsForChapter(chapterIndex));
}

void MobileManager::SetSegmentText(int segmentIndex) {
  if (segmentText)
    segmentText->text = Log::Join(LanguageManager::Label("menu.level"), " ", segmentIndex);
}

void MobileManager::PlayMiniGame(int number) {
  // loadMiniGame takes no number, so the choice has to be stored before it is called.
  Menu::mMiniGameSceneIndex = number;
  if (Ref<GameFlow> menu = GameFlow::Instance()) menu->loadMiniGame();
}

void MobileManager::SelectSegment() {
  if (Ref<GameFlow> menu = GameFlow::Instance()) menu->TouchMiddleButtonClicked();
}

// Both sheets have the same way back: the background returns, GameFlow's own menu goes off, and
// the main buttons are shown.
void MobileManager::ExitSegmentSelector(bool) { ExitJournal(); }

// ---- journal, and a new beginning ----------------------------------------------------------

void MobileManager::ActivateJournal() {
  Switch(backImg, false);
  if (Ref<GameFlow> menu = GameFlow::Instance()) menu->ActivateMenu(false);
  ShowSheet(journal);
  // The page is written anew at each opening, since quotations may have been found in the
  // meantime. Without a journal or a page in it nothing is refreshed.
  if (auto page = journal ? journal->GetBelow<JournalManagerNew>() : nullptr)
    page->RefreshJournalText();
}

void MobileManager::ExitJournal() {
  Switch(backImg, true);
  if (Ref<GameFlow> menu = GameFlow::Instance()) menu->ActivateMenu(false);
  ShowSheet(mainmenuButtons);
}

void MobileManager::ActivateResetMenu() { ShowSheet(resetMenu); }
void MobileManager::ExitResetMenu() { ShowSheet(mainmenuButtons); }

void MobileManager::ResetProgress() {
  Ref<GameFlow> menu = GameFlow::Instance();
  if (menu) menu->ResetAllProgress();
  // Comes after the progress is wiped, because it reads the quality mode again for the toggle.
  BeginAnew();
  Log::Game("After Reset all progress");
  RetryPressed();
  if (menu && menu->shouldHaveAccessToAllSegments) {
    Log::Game("(Debug) setting access to all segments");
    // Has to follow ResetAllProgress, or the access given here would be lost with the rest.
    menu->SetSegmentsAchieved(Menu::TotalSegmentCount());
  }
}

void MobileManager::ActivateLeaveMenu() {
  // Where a platform service answers, leaving is left to the bridge; otherwise the HUD puts up a
  // sheet of its own.
  if (PlatformServices::anybody_there()) SDKBridge::LeaveGame();
  else ShowSheet(leaveMenu);
}
void MobileManager::LeaveGame() { SDKBridge::CloseGame(); }

void MobileManager::RetryPressed() {
  if (Ref<GameFlow> menu = GameFlow::Instance()) menu->RestartScene();
  else GameFlow::EndPlay();  // play has begun right here
}

// Brings the HUD back to plain play from whatever is open. Lessons are broken off first, as they
// set animator flags and hold the hero; the pause is lifted last, when all is in place.
void MobileManager::CloseSheets() {
  if (Tutorial_Mobile::Instance) Tutorial_Mobile::Instance->BreakOff();
  if (isInWSTutorial()) LeaveWSTutorial();
  object().Get<Animator>()->Play("plain");  // it shows all lessons
  // Clears the flag without a hiding movement, since "plain" has just put the animator of the HUD
  // back.
  ResetHintMenu();
  Switch(hintMenu, false);
  // Chosen although mainMenu goes off below: the next opening then begins with the main buttons.
  ShowSheet(mainmenuButtons);
  Switch(backImg, true);
  Switch(mainMenu, false);
  Switch(allPlayButtons, true);
  // Sets the count to 0 however deep the pauses are nested, where ResumeGameFromPause would take
  // off just one.
  ResetPause();
}

// ---- sharing -------------------------------------------------------------------------------

void MobileManager::RateUs() {
  Log::Game("Rate Us called");
  SDKBridge::RateUs();
}

void MobileManager::ShareButtonPress() {
  if (isWaiting) return;
  Log::Game("Share Button pressed");
  auto told = [](bool result) { Log::Game("Shared with Facebook: ", result); };
  SDKBridge::ShareWithFb("", "", told);
  Run(InputDelay());
}

void MobileManager::ShareQuoteScreenshot() { Share(true); }
void MobileManager::ShareEndOfChapterScreenshot() { Share(false); }
void MobileManager::Share(bool quotation) {
  if (isWaiting) return;
  // The quotation may still be writing itself; it is completed first so that the picture has all
  // of it.
  if (quotation && quotePanelManager) quotePanelManager->CompleteTextImmediately();
  if (auto camera = object().Get<ScreenshotNow>())
    ScreenshotNow::taking.By(camera->Run(camera->ShareQuoteScreenshot()));
  Run(InputDelay());
}

// ---- hints ---------------------------------------------------------------------------------

void MobileManager::ActivateHintMenu() {
  // The board of the scrambler and the hint sheet are never opened over each other from here.
  if (WordScrambler::mScramblerActive || !Hint_Menu::Instance) return;
  // In the segment with this rule the sheet opens on its tutorial page, and the finger that
  // pointed at the button has done its work.
  bool lesson = Holds(Rule::first_grip);
  if (lesson) {
    object().Get<Animator>()->SetTrigger("Stop_HintFinger");
    if (Ref<Object> finger = FindNamed("Tutorial_Hint_Finger")) finger->SetActive(false);
  }
  Hint_Menu::Instance->SetHintMenu(lesson ? Hint_Menu::tutorial : Hint_Menu::hint);
  Hint_Menu::Instance->ShowMenu();
}

void MobileManager::DeactivateHintMenu() {
  if (Hint_Menu::Instance) Hint_Menu::Instance->HideMenu();
}
void MobileManager::ConfirmHintTutorial() {
  // Turns to the hint page before hiding, so that the tutorial page isn't left switched on in the
  // closed sheet.
  if (Hint_Menu::Instance) Hint_Menu::Instance->SetHintMenu(Hint_Menu::hint);
  DeactivateHintMenu();
}
void MobileManager::DeactivateHintTutorial() {
  DeactivateHintMenu();
  // Ends the pause that ShowHintTutorialAnim began, and any other that is nested with it.
  ResetPause();
}
void MobileManager::ResetHintMenu() { HintButton().SetBool(kOffered, false); }

// It is still there after the menu, which takes all buttons away.
void MobileManager::ShowHintButtonAnim() {
  HintButton().SetTrigger("Show_Hint_Button");
  HintButton().SetBool(kOffered, true);
}
void MobileManager::HideHintButtonAnim() {
  // SetPlace calls this even when no button is there. A trigger set then would wait in the
  // animator and could hide the next button as soon as it came.
  if (HintButton().GetBool(kOffered)) HintButton().SetTrigger("Hide_Hint_Button");
  HintButton().SetBool(kOffered, false);
}
void MobileManager::ShowHintTutorialAnim() {
  Log::Game("Show Hint tutorial anim");
  PauseGame();
  // A stop left over from an earlier lesson would end this movement at once.
  object().Get<Animator>()->ResetTrigger("Stop_HintFinger");
  object().Get<Animator>()->SetTrigger("Start_HintFinger");
  points_at_hint_ = true;
  // Real time, as the game is paused now. Late ends the pointing through PassHintLesson once the
  // player plays on and 1.2 seconds have passed.
  pointed_at_hint_ = Time::real_now();
}

// ---- the lesson about the word scrambler ---------------------------------------------------

void MobileManager::CloseLesson(Lesson next) {
  // Puts the pages back to the first text, so that a lesson given again starts at its beginning.
  // next says what follows: Owed is given again when the scrambler is next opened, Done isn't.
  lesson = next;
  object().Get<Animator>()->SetBool("Start_WS_Swipe_and_Overlay", false);
  Switch(firstWsTutorialText, true);
  Switch(secondWsTutorialText, false);
  Switch(hintFinger, false);
}

void MobileManager::FreeHim() {
  useDpad = false;
  // A dead hero is left as he is, while the flags and the arrow of the HUD are restored in any
  // case.
  if (Hero* hero = World::myHeroController.get(); hero && !Hero::heroDied) {
    hero->blockMovent = false;
    hero->thisRigidBody->kinematic = false;
    hero->animator->SetTrigger("forceIdle");
    hero->heroEvents->ResetAllEasterEggBlocks();
    hero->heroEvents->ResetHorizontalMovementAndJump();
  }
  Hero::inScrambleTutorialCinematic = false;
  SetUpArrorActive(true);
}

void MobileManager::LeaveWSTutorial() {
  // Broken off isn't learned: the lesson stays owed, and wsTutorialLeft keeps the scrambler's
  // button available in ShowPlayButtons meanwhile.
  CloseLesson(Lesson::Owed);
  wsTutorialLeft = World::hero;
  FreeHim();
}

void MobileManager::ConfirmWSTutorial() {
  // The first press only turns the page and returns; the hero stays held until the second one,
  // which ends the lesson for good.
  if (lesson == Lesson::FirstPage) {
    lesson = Lesson::SecondPage;
    Switch(secondWsTutorialText, true);
    Switch(firstWsTutorialText, false);
    Switch(wsTutorialSwipe, false);
    return;
  }
  Log::Game("Confirm WS Tutorial");
  CloseLesson(Lesson::Done);
  FreeHim();
  wsTutorialLeft = nullptr;
  Menu::ScramblerTutorialDone(true);
  SDKBridge::OnFinishNewRoleTutorial();
}

// ---- the credits ---------------------------------------------------------------------------

void MobileManager::RestartGameAftercredits() {
  Log::Game("Credits Restart");
  // Outside the credits nothing of this name is found, and the press does nothing.
  if (Ref<Object> credits = FindNamed("fenrir_showdown_cinematic_animation"))
    credits->Send("RestartDuringCredits");
}
