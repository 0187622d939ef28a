/*
 * Registers the rope connection component, whose methods stand in its header.
 */
#include "game/words/letter_rope_connection.h"

COMPONENTS(LetterRopeConnection);
