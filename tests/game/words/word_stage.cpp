/*
 * Hands Thing to COMPONENTS here, not in the header that tests include.
 */
#include "tests/game/words/word_stage.h"

COMPONENTS(Thing);
