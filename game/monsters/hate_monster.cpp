#include "game/monsters/hate_monster.h"

#include "game/words/word_monster.h"

COMPONENTS(HateMonster);

static const Register<WordMonster> word{
    {"hate", {.figure = "build_ups/hate", .letter = 2, .above = 1}}};
