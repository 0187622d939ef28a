/*
 * Registers a component that holds only data for others to read.
 */
#include "game/words/monster_build_up.h"

COMPONENTS(MonsterBuildUp);
