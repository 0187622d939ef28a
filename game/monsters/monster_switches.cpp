#include "game/monsters/monster_switches.h"

COMPONENTS(InkularityCheck, MonsterReactionSwitch);
