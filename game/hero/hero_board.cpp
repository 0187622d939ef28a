#include "game/hero/hero_board.h"

#include "game/foundation/switches.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/input/my_input.h"
#include "game/machines/display.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/hud.h"
#include "game/play/menu.h"
#include "game/scrambler/word_scrambler.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

constexpr size_t kLettersOfLesson = 6;  // in the row that teaches the scrambler

bool InLesson() { return Hud::Instance && Hud::Instance->isInWSTutorial(); }

// Who plays the segment once more has had it already, and who doesn't want it isn't held again.
bool IsToLearn() {
  Hud* hud = Hud::Instance.get();
  return Menu::InScrambleTutSegment() && !Menu::wordScramblerTutButtonTextShownDone && hud &&
         hud->lesson != Hud::Lesson::Done && !hud->wsTutorialLeft;
}

}  // namespace

// ---- offered beside letters ----------------------------------------------------------------

void HeroController::Board::OfferScrambler() {
  if (IsToLearn()) return ShowScrambleTutorialText();
  inScrambleTutorialCinematic = false;
  if (!MayScramble()) return;
  bool possible = hero.CanScramble();
  hero.ShowXramblerHelper(possible);
  // Where there is a HUD, it is its button that a key presses.
  bool key = !Hud::Instance && MyInput::ScrambleActivationDown();
  if (possible && (m_TouchButtonDown || key)) hero.StartScrambler();
}

bool HeroController::Board::MayScramble() const {
  return WordScrambler::mInstanceMe && Menu::ScrambleTutSegmentReached() && scramblerEnabled &&
         hero.heroComplete && hero.heroIsgrounded && !WordCraft::usingScrambler &&
         !heroIsUsingDisplay && !hero.letterLifted() && !hero.stinging && !heroDied &&
         (!hero.blockMovent || InLesson());
}

bool HeroController::CanScramble() const {
  return board_->MayScramble() &&
         WordScrambler::mInstanceMe->CheckIfScramblerIsPossible(*this, true);
}

void HeroController::ShowXramblerHelper(bool condition) {
  Hud* hud = Hud::Instance.get();
  if (hud && hud->scrambleButtonfaded == condition) hud->FadetoggleScramblerButton();
}

// Once, in the segment that teaches it: he stops at the row of letters, and its button beckons.
void HeroController::Board::ShowScrambleTutorialText() {
  Hud* hud = Hud::Instance.get();
  Ref<LetterBehaviour> letter =
      hero.letterHit ? hero.letterHit->object().Get<LetterBehaviour>() : nullptr;
  if (!letter || hero.liftedLetter || heroDied || InLesson() || !WordCraft::wordcraftCached) return;
  Ref<WordScrambler> scrambler = WordScrambler::mInstanceMe;
  if (!scrambler || scrambler->CountLettersBeside(hero) != kLettersOfLesson) {
    inScrambleTutorialCinematic = false;  // they have been moved: he goes on by hand
    return;
  }
  hud->lesson = Hud::Lesson::AtTheRow;
  Switch(hud->hintFinger, true);
  hero.thisRigidBody->StandStill();
  hero.heroVelocity.x = 0;
  hero.Flip(1);
  hero.blockMovent = true;
  LetGoForBoard();
  hud->object().Send("ActivateScrambleHighlightAnimation");
  hero.ShowXramblerHelper(true);
}

// ---- the board -----------------------------------------------------------------------------

void HeroController::Board::LetGoForBoard() {
  hero.hands_->LetGo();
  hero.motion_->StopHero();
}

void HeroController::StartScrambler() {
  m_TouchButtonDown = m_PassScrambleFromTouch = false;
  if (!board_->MayScramble()) return;
  Ref<WordScrambler> scrambler = WordScrambler::mInstanceMe;
  if (!scrambler->CheckIfScramblerIsPossible(*this, false)) return;
  board_->LetGoForBoard();
  ShowXramblerHelper(false);
  thisRigidBody->StandStill();
  ActivateScrambler(true, false);
}

void HeroController::ActivateScrambler(bool condition, bool passWsLetters) {
  if (heroIsScrambling == condition) return;
  Log::Game("Activate scrambler: ", condition);
  heroIsScrambling = condition;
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

void HeroController::Board::PassScramblerToWC() { hero.ActivateScrambler(false, true); }

void HeroController::DeactivateScrambler() {
  CancelScramble();
  ShowXramblerHelper(false);
  board_->scramblerEnabled = false;
}

void HeroController::ReActivateScrambler() { board_->scramblerEnabled = true; }

void HeroController::Board::UseBoard() {
  if (!heroIsScrambling) {
    if (hero.heroIsgrounded) hero.thisRigidBody->velocity.x = 0;
    return;
  }
  Ref<WordScrambler> scrambler = WordScrambler::mInstanceMe;
  bool passes = std::exchange(m_PassScrambleFromTouch, false);
  // Somebody else has ended it, or needs him.
  if (!scrambler || !WordScrambler::mScramblerActive || (hero.blockMovent && !InLesson()))
    return hero.CancelScramble();
  if (passes && !scrambler->IsWrittenAlready()) {
    PassScramblerToWC();
    if (!Menu::mMiniGame) VellixAchievement::WorldScramblerUsed();
  } else if (passes || (MyInput::ScrambleDeactivationDown() && !InLesson())) {
    hero.CancelScramble();
  }
}

// Stands over him as long as the lesson waits for the key that opens the board.
void HeroController::Board::ShowPromptOfDevice() {
  Ref<SpriteRenderer> prompt =
      hero.buttonXTransform ? hero.buttonXTransform->object().Get<SpriteRenderer>() : nullptr;
  if (!prompt) return;
  bool shown = InLesson() && !heroIsScrambling;
  if (prompt->enabled() != shown) prompt->SetEnabled(shown);
  size_t device = MyInput::IsTouchInUse() ? 2 : MyInput::IsKeyboardInUse() ? 0 : 1;
  if (shown && device < hero.mButtonXSprites.size()) prompt->sprite = hero.mButtonXSprites[device];
}

// A finger on a letter machine, or the key with which he takes hold of letters where there are
// none. Letters that can be put into another order go first.
void HeroController::Board::OfferDisplay() {
  if (!Display::here || heroIsScrambling || heroDied || hero.stinging || hero.blockMovent) return;
  bool key =
      !MyInput::IsTouchInUse() && MyInput::ActionKeyDown() && !hero.letterHit && !hero.liftedLetter;
  if (!m_TouchButtonDown && !key) return;
  m_TouchButtonDown = false;
  LetGoForBoard();
  ResetVelocity();
  Display::here->ActivateDisplayUse();
}

// A letter display begins to be used.
void HeroController::Board::ResetVelocity() {
  hero.thisRigidBody->velocity = hero.heroVelocity = vec2(0);
}
