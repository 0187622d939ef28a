#include "game/machines/display.h"

#include "game/hero/hero_controller.h"

COMPONENTS(Display);

Routine Display::CancelDisplayUse(bool) {
  co_await EndOfFrame();
  HeroController::heroIsUsingDisplay = false;
}
