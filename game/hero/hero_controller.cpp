#include "game/hero/hero_controller.h"

#include "game/world/world.h"

COMPONENTS(HeroController);

void HeroController::ClearLetter() { World::letterBeingTouched = nullptr; }
