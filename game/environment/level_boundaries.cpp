#include "game/environment/level_boundaries.h"

COMPONENTS(LevelBoundaries);
