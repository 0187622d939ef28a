#include "game/machines/display.h"

COMPONENTS(Display);
