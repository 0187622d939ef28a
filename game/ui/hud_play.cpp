// What the HUD does in play: arrows and buttons, when they are shown, and the nested pause.
#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/log.h"
#include "engine/time/time.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/switches.h"
#include "game/input/fixed_joystick.h"
#include "game/input/hud_page.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/machines/display.h"
#include "game/play/game_flow.h"
#include "game/play/hero.h"
#include "game/play/rules.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/quotations/quote_panel.h"
#include "game/ui/mobile_manager.h"
#include "game/ui/mobile_tutorial.h"
#include "game/ui/result_panel.h"
#include "game/ui/toggle_button.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"

COMPONENTS(MobileManager);

namespace {

constexpr float kUpLasts = 0.2f;      // seconds of play
constexpr float kAfterAction = 0.2f;  // real seconds until its button is heard again
constexpr float kEarly = 0.4f;        // real seconds that a thumb may come before him
constexpr float kReturn = 0.1f;       // real seconds after the last page or film
constexpr float kFaded = 0.3f;        // alpha
constexpr float kPushes = 0.7f;       // of the stick
constexpr float kLooksAround = 1.2f;  // seconds
constexpr float kWink = 0.2f;         // real seconds

Hero* Him() { return World::myHeroController.get(); }

Ref<LetterBehaviour> LetterOf(const Ref<Transform>& thing) {
  return thing ? thing->object().Get<LetterBehaviour>() : nullptr;
}
bool Leans() { return Him() && Him()->HoldsOn() && !Him()->letterLifted(); }

bool LeansOnWhatHeCanLift() {
  Ref<LetterBehaviour> letter = Leans() ? LetterOf(Him()->letterHit) : nullptr;
  return letter && letter->letterScript && !letter->taken && letter->letterScript->can_be_lifted();
}

// A word that shines he would break by lifting, and levers and the letters of machines stay where
// they are: he lets go of them, and leaps.
bool LetsGoToLeap() {
  if (!Leans()) return false;
  Ref<LetterBehaviour> letter = LetterOf(Him()->letterHit);
  return !letter || letter->taken ||
         (letter->letterScript && letter->letterScript->is_in_shown_word());
}

bool PressesButton() {
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  return MyInput::JumpKeyDown() || MyInput::ActionKeyDown() ||
         (finger && finger->ThrowButtonDown());
}

}  // namespace

Ref<MobileManager> MobileManager::Instance() {
  return static_cast<MobileManager*>(Hud::Instance.get());  // there is no other one
}

void MobileManager::Create() {
  if (Hud::Instance || !DeveloperCfg::IsMobile()) return Destroy(object());
  Hud::Instance = this;
  if (!object().parent()) object().KeepAcrossScenes();
  bool weak = IsWeakSystem();
  if (m_QualityToggle) {
    m_QualityToggle->InitWithState(GetQualityMode());
    if (auto button = m_QualityToggle->object().Get<Button>()) button->interactable = !weak;
  }
  Switch(m_HighendSettings, !weak);
  Switch(m_LowendSettings, weak);
}

void MobileManager::Start() {
  chapterresult = object().Get<ChapterResultPanel>();
  quotePanelManager = object().Get<QuotePanelManager>();
  if (useDpad) LetGoOfControls();
  if (isInCreditsScene) return;
  Switch(segmentSelector, false);
  UpdateSoundButton();
  if (LanguageManager::GetInstance().isChinese() && titleImage && chineseTitle)
    titleImage->sprite = chineseTitle;
}

// ---- pause ---------------------------------------------------------------------------------

void MobileManager::PauseGame() {
  Log::Game("Pause Index: ", pauseIndex);
  ++pauseIndex;
  HoldTime();
}

void MobileManager::ResumeGameFromPause() {
  Log::Game("Resume from Pause");
  pauseIndex = std::max(pauseIndex - 1, 0);
  HoldTime();
  ResetJoystickTouch();
}

void MobileManager::ResetPause() {
  pauseIndex = 0;
  HoldTime();
  ResetJoystickTouch();
}

void MobileManager::HoldTime() {
  for (Hold* hold : {&Stage::still, &Stage::silent})
    pauseIndex > 0 ? hold->By(*this) : hold->LetGo(*this);
  Stage::Settle();
}

// ---- arrows and stick ----------------------------------------------------------------------

void MobileManager::UpArrowDown() {
  upArrow = true;
  if (ThrowAllowed() && Him()) Him()->StartThrowLetter(false);
  CancelCalls(&MobileManager::UpArrowUp);
  CallIn(kUpLasts, &MobileManager::UpArrowUp);
}

bool MobileManager::ThrowAllowed() const {
  return upArrow && actionButton2 && throwSprite && actionButton2->sprite == throwSprite;
}

void MobileManager::LetGoOfControls() {
  if (auto stick = touchJoystick ? touchJoystick->Get<TouchJoystick>() : nullptr) {
    stick->ResetActionVar();
    stick->ResetOrigin();
  }
  ResetValues();
}

void MobileManager::ResetJoystickTouch() {
  if (auto stick = fixedJoysticks ? fixedJoysticks->GetBelow<Fixed_Joystick>() : nullptr)
    stick->TouchEnd2();
}

// ---- how the buttons look ------------------------------------------------------------------

void MobileManager::FadetoggleActionButton() {
  actionButtonfaded = !actionButtonfaded;
  SetAlpha(actionButton, actionButtonfaded ? kFaded : 1);
  if (!actionButtonfaded) return;
  SetUpArrorActive(false);
  if (MyInput::m_TouchJoyStick) MyInput::m_TouchJoyStick->SetActionButtonFalse();
}

// ---- what a finger does --------------------------------------------------------------------

void MobileManager::ToggleActionButton() {
  if (Stage::covered || isWaiting) return;
  PassHintLesson();
  if (actionButtonfaded) {  // a machine that is off clicks, and may tell why
    for (const Ref<Display>& board : FindAll<Display>()) board->PressInVain();
    pressed_early_ = Time::real_now();
    return;
  }
  if (Hero* hero = Him()) {
    if (Display::here && !hero->letterHit && !hero->letterLifted()) {  // as a finger on the machine
      Hero::m_TouchButtonDown = true;
      return;
    }
    if (hero->pushLetter()) {
      SetUpArrorActive(false);
      if (actionButton) actionButton->sprite = actionSprite;
      FadeJumpButton(false);
    }
  }
  if (Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick) {
    finger->ToogleButtonState();
    if (Him() && Him()->letterLifted()) {
      Him()->StartThrowLetter(true);
      finger->SetActionButtonFalse();  // or he would take hold of it again
    }
  }
  EndActionLesson();
  Run(CustomInputDelay(kAfterAction));
}

// A thumb comes down while he still runs up to the letter.
void MobileManager::TakeEarlyPress() {
  if (actionButtonfaded || Time::real_now() - pressed_early_ > kEarly) return;
  pressed_early_ = -kEarly;
  ToggleActionButton();
}

// Beside a loose letter it lifts.
void MobileManager::ActivateJumpButton() {
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  if (Stage::covered || isWaiting || !finger) return;
  PassHintLesson();
  if (!LetsGoToLeap()) return finger->MobileJumpButton();
  finger->SetActionButtonFalse();
  Him()->LetGoAndJump();
}

// The scrambler's doesn't wink at whoever only comes past letters, or takes hold of another one.
void MobileManager::ShowScrambleButton() {
  if (!scrambleButton) return;
  bool changes = scrambleButtonfaded == (scrambleButton->color.a == 1);
  winks_ = changes ? winks_ + Time::real_delta() : 0;
  if (winks_ > kWink) SetAlpha(scrambleButton, scrambleButtonfaded ? kFaded : 1);
}

void MobileManager::ShowWhatHandsDo() {
  bool lifts = LeansOnWhatHeCanLift();
  bool discards = discardSprite && actionButton && actionButton->sprite == discardSprite;
  ActivateAction2Button((lifts && !discards) || (Him() && Him()->letterLifted()));
  if (!jumpAnswer) return;
  jumpAnswer->SetEnabled(LetsGoToLeap());
}

void MobileManager::ActivateScrambleButton() {
  if (Stage::covered || Time::scale() == 0) return;
  if (lesson == Lesson::AtTheRow || (lesson == Lesson::Owed && !scrambleButtonfaded)) {
    lesson = Lesson::FirstPage;
    object().Get<Animator>()->SetBool("Start_WS_Swipe_and_Overlay", true);
    Switch(wsTutorialSwipe, MyInput::IsTouchInUse());  // keys move letters in their own way
    if (Ref<Object> finger = FindNamed("Tutorial_Hint_Finger")) finger->SetActive(false);
    // It may have been pressed for this, and he holds nothing.
    if (MyInput::m_TouchJoyStick) MyInput::m_TouchJoyStick->SetActionButtonFalse();
  }
  Log::Game("scramble button faded: ", scrambleButtonfaded);
  if (!Him()) return;
  if (isInWSTutorial() || !scrambleButtonfaded) {
    LetGoOfControls();
    Him()->StartScrambler();
  }
  if (isInWSTutorial() && !Hero::heroIsScrambling) LeaveWSTutorial();  // something took his letters
}

// Keys and pads do what these buttons do. Late, so that what a key opens doesn't hear it as well.
void MobileManager::Late() {
  Stage::Settle();
  ShowButtons();
  ShowWhatHandsDo();
  ShowScrambleButton();
  TakeEarlyPress();
  if (isInWSTutorial() && Hero::heroDied) CloseLesson(Lesson::Owed);  // to his next life
  if (HudPage::any_open()) return;
  bool presses = PressesAnew();
  bool asked = OpensFirstBoard(presses) || MyInput::ScrambleActivationDown();
  if (asked && !Hero::heroIsScrambling) ActivateScrambleButton();
  if (MyInput::HintKeyDown() && hintImg && hintImg->object().active()) ActivateHintMenu();
  if (pauseIndex > 0 && MyInput::ActionKeyDown()) EndActionLesson();
  plays_on_ = points_at_hint_ && (plays_on_ || presses);
  if (plays_on_ && Time::real_now() - pointed_at_hint_ > kLooksAround) PassHintLesson();
}

// Whoever still runs as he did presses nothing.
bool MobileManager::PressesAnew() {
  bool pushed_before =
      std::exchange(pushes_, std::abs(MyInput::GetHorizontalAxisValue()) > kPushes);
  return (pushes_ && !pushed_before) || PressesButton();
}

// Who stands before his first row of letters opens it with whatever he presses, once he has seen
// where he is.
bool MobileManager::OpensFirstBoard(bool presses) {
  if (lesson != Lesson::AtTheRow) {
    lesson_began_ = Time::now();
    return pressed_in_lesson_ = false;
  }
  pressed_in_lesson_ |= presses;
  return pressed_in_lesson_ && Time::now() - lesson_began_ > kLooksAround;
}

// In one segment the play waits until he takes hold of his first letter.
void MobileManager::EndActionLesson() {
  if (!Holds(Rule::first_grip) || pauseIndex == 0) return;
  if (Tutorial_Mobile::Instance) Tutorial_Mobile::Instance->StopActiveAnimation();
  object().Get<Animator>()->SetTrigger("Stop_HintFinger");
  --pauseIndex;
  HoldTime();  // his other thumb stays on the stick
}

// Whoever plays on wants no hint.
void MobileManager::PassHintLesson() {
  if (std::exchange(points_at_hint_, false)) EndActionLesson();
}

Routine MobileManager::CustomInputDelay(float waitTime) {
  isWaiting = true;
  co_await RealSeconds(waitTime);
  isWaiting = false;
}

// ---- when they are shown -------------------------------------------------------------------

// A thumb that has pressed a page's corner doesn't find a button there at once.
void MobileManager::ShowButtons() {
  Switch(menuButton, !Stage::covered && !Stage::noMenu);
  if (auto sheet = allPlayButtons ? allPlayButtons->Get<Canvas>() : nullptr)
    sheet->SetEnabled(!Stage::covered);
  if (Stage::covered || Stage::bars) returns_ = Time::real_now() + kReturn;
  bool shown = Time::real_now() >= returns_;
  if (shown != std::exchange(buttons_shown_, shown)) {
    ResetValues();
    ResetJoystickTouch();
    Switch(fixedJoysticks, shown);
  }
  ShowPlayButtons(shown);
}

void MobileManager::ShowPlayButtons(bool shown) {
  const Hero* hero = Him();
  bool whole = hero && hero->heroComplete;
  SwitchParent(actionButton, shown && whole);
  SwitchParent(actionButton2, shown && whole);
  SwitchParent(jumpButton, shown && hero && hero->form >= Form::Legs);
  // The word scrambler is taught in one segment; until then there is no button for it.
  bool passed = Menu::ScrambleTutSegmentPassed();
  if (passed && !Menu::mMiniGame && lesson == Lesson::ToCome) lesson = Lesson::Done;
  bool knows = passed || lesson >= Lesson::AtTheRow || wsTutorialLeft;
  bool scrambles = shown && whole && knows;
  if (scrambleButton) scrambleButton->SetEnabled(scrambles);
  TakeTouches(scrambleButton, scrambles);
  // The one for hints may just come or go by itself.
  auto animator = hintImg ? hintImg->object().GetAbove<Animator>() : nullptr;
  bool moves = animator && animator->state().ends_with("_Hint_Button") && animator->time() < 1;
  if (!moves) SwitchParent(hintImg, shown);
}
