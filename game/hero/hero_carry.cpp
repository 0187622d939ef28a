// The hero lifts a letter over his head and walks about with it.
#include "engine/time/time.h"
#include "engine/ui/image.h"
#include "game/hero/hero_events.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/machines/lever.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"

namespace {

constexpr float kLiftSpeed = 5;          // of the way up, in a second
constexpr float kStandsStill = 0.4f;     // seconds
constexpr float kGivesUp = 0.1f;         // seconds later, on a letter that can't be had
constexpr float kLongestLift = 0.5f;     // even if something cuts his clip short
constexpr float kQuarterTurn = 1.5708f;  // in radians

// The letter goes up before him and then over his head, and comes down the same way.
vec2 Swing(vec2 low, vec2 high, float up) {
  float turn = up * kQuarterTurn;
  return {Lerp(low.x, high.x, 1 - std::cos(turn)), Lerp(low.y, high.y, std::sin(turn))};
}

void ShowCarryingHands() {
  Hud::SetUpArrorActive(false);
  Hud::SetDownArrorActive(true);
  Hud::FadeJumpButton(false);
  Hud::ActivateAction2Button(true);
  if (Ref<Hud> hud = Hud::Instance) {
    hud->actionButtonfadeAllowed = false;
    if (hud->actionButton2) hud->actionButton2->sprite = hud->throwSprite;
  }
  if (Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick) finger->HoldingLetter(true);
}

}  // namespace

// ---- up ------------------------------------------------------------------------------------

bool HeroController::LiftIsAsked() {
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  Ref<Hud> hud = Hud::Instance;
  return MyInput::LiftKeyPressed() || (finger && finger->SwipeUpRecognized()) ||
         (hud && hud->upArrow);
}

void HeroController::LiftIfAsked() {
  if (!liftLetter || !pullLetter || stinging || inScrambleTutorialCinematic) return;
  if (!LiftIsAsked() && !hands_->directLiftStarted) return;
  Ref<LetterBehaviour> letter = pullLetter->object().Get<LetterBehaviour>();
  if (LetterCanBeLifted()) LiftLetter();
  else if (letter && letter->letterScript && letter->letterScript->animator)
    letter->letterScript->animator->SetTrigger("too_heavy");
  hands_->directLiftStarted = false;
}

Routine HeroController::SetLiftLetterinSeconds(float seconds) {
  co_await Seconds(seconds);
  liftLetter = liftLetter || hands_->directLiftStarted;
  co_await Seconds(kGivesUp);
  hands_->directLiftStarted = false;
}

bool HeroController::LetterCanBeLifted() const {
  Ref<LetterBehaviour> letter = pullLetter->object().Get<LetterBehaviour>();
  if (!letter || !letter->letterScript || pullLetter->object().Get<Lever>()) return false;
  const Letter& says = *letter->letterScript;
  return !says.inTrigger && !says.fixedLetter && says.specialDescription != "no_lift";
}

void HeroController::LiftLetter() {
  Ref<LetterBehaviour> letter = pullLetter->object().Get<LetterBehaviour>();
  if (!letter->Lift(heroArm, facingRight ? 1 : -1)) return;
  liftedLetter = letter->originalParent;
  letterLifted = lifting = true;
  pullLetter = World::letterBeingTouched = nullptr;
  pushBegin = false;
  animator->SetBool("pushBegin", false);
  pushLetterBools(false);
  animator->SetBool("lift", true);
  animator->ResetTrigger("idle");
  Run(BlockHorizontalMovementForSeconds(true, kStandsStill, true, true));
  letterHitDistance = motion_->collisionDistance = Motion::liftedLetterCollisionDistance;

  Hands& hands = *hands_;
  const std::string& character = letter->letterScript->thisLetter;
  hands.liftedLetterposition = liftedLetterpositions.at(character == "i" || character == "y");
  hands.positionAtStartLift = liftedLetter->position();
  hands.lerpToLetterLiftPosIndex = hands.deedTime = 0;
  hands.wanted = Hands::Deed::None;
  ShowCarryingHands();
}

// ---- along ---------------------------------------------------------------------------------

void HeroController::CarryLetter() {
  Hands& hands = *hands_;
  if (letterLifted && !HoldsLetter()) ResetLiftedLetter();
  if (lifting || throwing) hands.deedTime += Time::delta();
  if (lifting && hands.deedTime > kLongestLift) lifting = false;
  if (throwing) LerpOutOfWall();
  if (!letterLifted) return;

  liftedLetter->SetLocalScale(vec2(facingRight ? 1 : -1, 1));  // so that it can be read
  float& up = hands.lerpToLetterLiftPosIndex;
  up = Clamp01(up + kLiftSpeed * Time::delta());
  bool comes_down = throwing && hands.laysDown;
  float height = comes_down ? 1 - heroEvents->throwLerpIndex : up;
  liftedLetter->SetPosition(Swing(comes_down ? hands.layPlace : vec2(hands.positionAtStartLift),
                                  hands.liftedLetterposition->position(), height));
  liftedLetter->SetAngle(std::remainder(heroArm->angle(), 360.0f) * height);
}

// Somebody may have destroyed it or taken it away. When he himself goes, it is still his.
bool HeroController::HoldsLetter() const {
  return liftedLetter && liftedLetter->object().parent() == &heroArm->object() &&
         (object().dying() || !liftedLetter->object().dying());
}

Ref<LetterBehaviour> HeroController::BodyInHands() const {
  return liftedLetter->object().Get<LetterChilds>()->masterLetter->object().Get<LetterBehaviour>();
}

bool HeroController::IsLetterLifted(const LetterBehaviour& letter) const {
  return liftedLetter && letter.object().parent() == &liftedLetter->object();
}
