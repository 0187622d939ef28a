#include "game/world/trigger.h"

COMPONENTS(Trigger);
