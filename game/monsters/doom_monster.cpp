#include "game/monsters/doom_monster.h"

COMPONENTS(DoomMonster);
