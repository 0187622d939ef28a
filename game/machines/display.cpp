#include "game/machines/display.h"

#include "game/play/hero.h"

COMPONENTS(Display);

Routine Display::CancelDisplayUse(bool) {
  co_await EndOfFrame();
  Hero::heroIsUsingDisplay = false;
}
