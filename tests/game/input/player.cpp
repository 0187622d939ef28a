#include "tests/game/input/player.h"

COMPONENTS(Asker);
