/*
 * Hands the abstract Monster to COMPONENTS; its few defaults stand inline.
 */
#include "game/monsters/monster.h"

COMPONENTS(Monster);
