/*
 * Passes AskingPage to COMPONENTS once, for all tests that include the header.
 */
#include "tests/game/input/player.h"

COMPONENTS(AskingPage);
