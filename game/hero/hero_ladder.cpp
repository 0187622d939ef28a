// The hero climbs ladders.
#include "game/hero/hero_travel.h"

void HeroController::GrabLadder(Collider&) {}
void HeroController::LeaveLadder(Collider&) {}
float HeroController::VerticalMovement() { return thisRigidBody->velocity.y; }
void HeroController::ClimbHorizontalBehaviour() {}
bool HeroController::WallsExist(int) const { return false; }
void HeroController::ExitLadder() {}
void HeroController::ExitLadderToTheBottom() {}
