// The hero stands beside letters and puts them into another order, or uses a letter display.
#include "game/hero/hero_motion.h"
#include "game/input/my_input.h"
#include "game/machines/display.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/hud.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kHudReturns = 0.5f;     // seconds after the board has gone
constexpr size_t kLettersOfLesson = 7;  // in the row that teaches the scrambler

bool InLesson() { return Hud::Instance && Hud::Instance->isInWSTutorial; }

// Who plays the segment once more has had it already.
bool IsToLearn() {
  Hud* hud = Hud::Instance.get();
  return Menu::InScrambleTutSegment() && !Menu::wordScramblerTutButtonTextShownDone && hud &&
         !hud->wsTutorialDone;
}

}  // namespace

// ---- offered beside letters ----------------------------------------------------------------

void HeroController::OfferScrambler() {
  if (IsToLearn()) return ShowScrambleTutorialText();
  inScrambleTutorialCinematic = false;
  if (!CanScramble()) return;
  bool possible = WordScrambler::mInstanceMe->CheckIfScramblerIsPossible(*this, true);
  ShowXramblerHelper(possible);
  // Where there is a HUD, it is its button that a key presses.
  bool key = !Hud::Instance && MyInput::ScrambleActivationDown();
  if (possible && (m_TouchButtonDown || key)) StartScrambler();
}

bool HeroController::CanScramble() const {
  return WordScrambler::mInstanceMe && Menu::ScrambleTutSegmentReached() && scramblerEnabled &&
         heroComplete && heroIsgrounded && !WordCraft::usingScrambler && !heroIsUsingDisplay &&
         !liftedLetter && !lifting && !stinging && !heroDied && (!blockMovent || InLesson());
}

void HeroController::ShowXramblerHelper(bool condition) {
  Hud* hud = Hud::Instance.get();
  if (hud && hud->scrambleButtonfaded == condition) hud->FadetoggleScramblerButton();
}

// Once, in the segment that teaches it: he stops at the row of letters, and its button beckons.
void HeroController::ShowScrambleTutorialText() {
  Hud* hud = Hud::Instance.get();
  Ref<LetterBehaviour> letter = letterHit ? letterHit->object().Get<LetterBehaviour>() : nullptr;
  if (!letter || liftedLetter || hud->isInWSTutorial || !WordCraft::wordcraftCached) return;
  int row = letter->letterScript ? letter->letterScript->horizontalListIndex : -1;
  if (row < 0 || WordCraft::horizontalWordsLetters[row].size() != kLettersOfLesson) {
    inScrambleTutorialCinematic = false;  // they have been moved: he goes on by hand
    return;
  }
  hud->isInWSTutorial = true;
  RestBody();
  motion_->heroVelocity.x = 0;
  Flip(1);
  blockMovent = true;
  LetGoForBoard();
  hud->object().Send("ActivateScrambleHighlightAnimation");
  Hud::SetButtonActive(hud->scrambleButton, true);
  ShowXramblerHelper(true);
}

// ---- the board -----------------------------------------------------------------------------

void HeroController::LetGoForBoard() {
  pushBegin = false;
  animator->SetBool("pushBegin", false);
  ResetPushLetter();
  ClearLetter();
  StopHero();
}

void HeroController::StartScrambler() {
  m_TouchButtonDown = m_PassScrambleFromTouch = false;
  if (!CanScramble()) return;
  Ref<WordScrambler> scrambler = WordScrambler::mInstanceMe;
  if (!scrambler->CheckIfScramblerIsPossible(*this, false)) return;
  LetGoForBoard();
  ShowXramblerHelper(false);
  RestBody();
  ActivateScrambler(true, false);
}

void HeroController::ActivateScrambler(bool condition, bool passWsLetters) {
  if (heroIsScrambling == condition) return;
  heroIsScrambling = Menu::menuNotAllowed = condition;
  Hud::SetUIVisible(!condition, condition ? 0 : kHudReturns);
  Ref<WordScrambler> scrambler = WordScrambler::mInstanceMe;
  if (!condition) inScrambleTutorialCinematic = false;
  if (!scrambler) return;
  if (condition) scrambler->InitializeScramble();
  else if (passWsLetters) scrambler->PassScramble();
  else scrambler->CancelScramble();
}

void HeroController::CancelScramble() {
  if (!heroIsScrambling) return;
  ActivateScrambler(false, false);
  if (WordScrambler::mInstanceMe) WordScrambler::mInstanceMe->PlaySound("leave");
}

void HeroController::PassScramblerToWC() { ActivateScrambler(false, true); }

void HeroController::DeactivateScrambler() {
  CancelScramble();
  scramblerEnabled = false;
}
void HeroController::ReActivateScrambler() { scramblerEnabled = true; }

void HeroController::UseBoard() {
  if (!heroIsScrambling) {
    if (heroIsgrounded) thisRigidBody->velocity.x = 0;
    return;
  }
  Ref<WordScrambler> scrambler = WordScrambler::mInstanceMe;
  bool passes = std::exchange(m_PassScrambleFromTouch, false);
  // Somebody else has ended it, or needs him.
  if (!scrambler || !WordScrambler::mScramblerActive || (blockMovent && !InLesson()))
    return CancelScramble();
  if (passes && !scrambler->ScramblerContentNotChanged()) {
    PassScramblerToWC();
    if (!Menu::mMiniGame) VellixAchievement::WorldScramblerUsed();
  } else if (passes || (MyInput::ScrambleDeactivationDown() && !InLesson())) {
    CancelScramble();
  }
}

// Stands over him as long as the lesson waits for the key that opens the board.
void HeroController::ShowPromptOfDevice() {
  Ref<SpriteRenderer> prompt =
      buttonXTransform ? buttonXTransform->object().Get<SpriteRenderer>() : nullptr;
  if (!prompt) return;
  bool shown = InLesson() && !heroIsScrambling;
  if (prompt->enabled() != shown) prompt->SetEnabled(shown);
  size_t device = MyInput::IsTouchInUse() ? 2 : MyInput::IsKeyboardInUse() ? 0 : 1;
  if (shown && device < mButtonXSprites.size()) prompt->sprite = mButtonXSprites[device];
}

// A finger on a letter machine, or the key with which he takes hold of letters where there are
// none. Letters that can be put into another order go first.
void HeroController::OfferDisplay() {
  if (!Display::here || heroIsScrambling || heroDied || stinging || blockMovent) return;
  bool key = !MyInput::IsTouchInUse() && MyInput::ActionKeyDown() && !letterHit && !liftedLetter;
  if (!m_TouchButtonDown && !key) return;
  m_TouchButtonDown = false;
  LetGoForBoard();
  ResetVelocity();
  Display::here->ActivateDisplayUse();
}

// A letter display begins to be used.
void HeroController::ResetVelocity() { thisRigidBody->velocity = motion_->heroVelocity = vec2(0); }
