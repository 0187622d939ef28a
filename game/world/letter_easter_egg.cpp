#include "game/world/letter_easter_egg.h"

COMPONENTS(LetterEasterEgg);
