// What the word "fear" turns into.
#include "game/words/word_monster.h"

static const Register<WordMonster> word{
    {"fear", {.figure = "build_ups/fear", .letter = 1, .aside = 1, .looks_at_hero = true}}};
