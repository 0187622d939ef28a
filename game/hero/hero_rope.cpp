// The hero swings on ropes.
#include "game/hero/hero_travel.h"

void HeroController::TouchRope(Collider&) {}
void HeroController::ForgetRope() {}
void HeroController::ApplyForceAtRope() {}
void HeroController::RepositionheroAtRope() {}
vec2 HeroController::JumpOffRopeForce() const { return vec2(0); }
void HeroController::LetGoOffRope() {}
void HeroController::ResetJumpingOutOfRope() {}
void HeroController::LoosenRopeLetterAndKillInputs() {}
void HeroController::LoosenRopeLetter() {}
void HeroController::LetRopeLettersMeetHim() {}
