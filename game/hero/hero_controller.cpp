#include "game/hero/hero_controller.h"

COMPONENTS(HeroController);
