#include "game/ui/mobile_manager.h"

#include "engine/object/object.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"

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

void MobileManager::ToggleActionButton() {
  if (MyInput::m_TouchJoyStick) MyInput::m_TouchJoyStick->ToogleButtonState();
}
