#include "game/machines/press_walls_check.h"

COMPONENTS(PressWallsCheck);

void PressWallsCheck::CheckPressWalls() {}
