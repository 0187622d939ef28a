/*
 * Passes Thing to the COMPONENTS macro, once and outside the header.
 */
#include "tests/words/word_stage.h"

COMPONENTS(Thing);
