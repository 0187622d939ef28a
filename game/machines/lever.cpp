#include "game/machines/lever.h"

COMPONENTS(Lever);
