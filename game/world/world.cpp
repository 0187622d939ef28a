#include "game/world/world.h"

COMPONENTS(World);
