#include "game/ui/mobile_manager.h"

#include "engine/object/object.h"

COMPONENTS(MobileManager);

namespace {
constexpr float kUpLasts = 0.2f;  // seconds of play
}

void MobileManager::Create() {
  if (Instance) Destroy(object());
  else Instance = this;
}

void MobileManager::UpArrowDown() {
  upArrow = true;
  CancelCalls("UpArrowUp");
  CallIn(kUpLasts, "UpArrowUp");
}
