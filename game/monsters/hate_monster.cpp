#include "game/monsters/hate_monster.h"

COMPONENTS(HateMonster);
