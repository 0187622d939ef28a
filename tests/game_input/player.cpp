/*
 * Hands Asker to the COMPONENTS macro and holds no other code.
 */
#include "tests/game_input/player.h"

COMPONENTS(Asker);
