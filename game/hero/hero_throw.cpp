// A letter leaves the hero's hands: thrown, laid down, or taken from him.
#include "game/hero/hero_hands.h"

void HeroController::SetActionKeyActive(bool value) { actionKeyActive = value; }
void HeroController::StartThrowLetter(bool) {}
void HeroController::ThrowLetter(vec2, bool) {}
void HeroController::ReleaseLetter(bool) {}
void HeroController::DropLetterWithForce() {}
void HeroController::DropLetter(vec3, bool) {}
void HeroController::DropLetter() {}
void HeroController::ResetLiftedLetter() {}
void HeroController::ResetLiftedLetterBools() {}
void HeroController::ResetThrowAnimation() {}
void HeroController::DestroyLetter(Ref<Transform>) {}
Routine HeroController::ActivateLiftedLetterColliders(float, bool) { co_return; }
bool HeroController::LetterHit() const { return false; }
bool HeroController::LetterOnTopHit() const { return false; }
void HeroController::CheckLetterThrow(const BodyRay&) {}
void HeroController::LerpOutOfWall() {}
