// The hero leaps from letter to letter, in faith that there will be one.
#include "game/hero/hero_travel.h"

void HeroController::LeapOfFaith() {}
void HeroController::ConfigureLeapOfFaith(List<Ref<Transform>>) {}
