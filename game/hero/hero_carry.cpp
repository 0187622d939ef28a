// The hero lifts a letter over his head and walks about with it.
#include "game/hero/hero_hands.h"

void HeroController::LiftIfAsked() {}
void HeroController::LerpLetterToLiftPosition() {}
Routine HeroController::SetLiftLetterinSeconds(float seconds) {
  co_await Seconds(seconds);
  liftLetter = true;
}
bool HeroController::IsLetterLifted(const LetterBehaviour&) const { return false; }
