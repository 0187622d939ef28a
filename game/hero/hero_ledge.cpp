// The hero vaults what is low, and hangs at edges.
#include "game/hero/hero_travel.h"

void HeroController::CheckJumpOverHit(const BodyRay&) {}
void HeroController::StartLedge() {}
void HeroController::TravelLedge() {}
bool HeroController::IsOnLedge() const { return false; }
void HeroController::ResetCliffHanger() {}
void HeroController::CheckJumpInputs() {}
bool HeroController::HeroIsCliffHanging() const {
  return travel_->startCliffHanger || climbingDown;
}
bool HeroController::HeroIsFacingCliff() const { return false; }
Routine HeroController::ForceletgoOfCliffFor(float) { co_return; }
void HeroController::ForceLetGoOffCliff() {}
void HeroController::StartClimbDown() {}
void HeroController::LerpToCliffTop() {}
