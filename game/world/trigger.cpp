#include "game/world/trigger.h"

#include "game/words/letter.h"

COMPONENTS(Trigger);
