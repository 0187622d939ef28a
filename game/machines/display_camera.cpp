#include "game/machines/display_camera.h"

#include "game/ui/mobile_manager.h"

void DisplayCamera::EnableCamera(bool condition, int, bool) {
  MobileManager::SetUIVisible(!condition, 0.1f);
}
