/*
 * Hands MonsterBuildUp to COMPONENTS and defines nothing else of it.
 */
#include "game/monsters/monster_build_up.h"

COMPONENTS(MonsterBuildUp);
