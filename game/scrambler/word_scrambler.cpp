#include "game/scrambler/word_scrambler.h"

COMPONENTS(WordScrambler);
