#include "game/machines/display_camera.h"

#include "game/play/hud.h"

void DisplayCamera::EnableCamera(bool condition, int, bool) { Hud::SetUIVisible(!condition, 0.1f); }
