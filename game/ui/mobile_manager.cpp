/*
 * Holds the one touch HUD in Instance and the button flags that the rest of the play sets through
 * static calls.
 */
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
  // A press while the arrow is still up must drop the earlier call, or that one would end it too
  // soon: pressed at 0 and again at 0.15 s, it falls at 0.35 s, not at 0.2.
  CancelCalls("UpArrowUp");
  CallIn(kUpLasts, "UpArrowUp");
}

void MobileManager::ToggleActionButton() {
  if (MyInput::m_TouchJoyStick) MyInput::m_TouchJoyStick->ToogleButtonState();
}

void MobileManager::SetUpArrorActive(bool condition) {
  if (Instance) Instance->upArrowActive = condition;
}
void MobileManager::SetDownArrorActive(bool condition) {
  if (Instance) Instance->downArrowActive = condition;
}
void MobileManager::FadeJumpButton(bool condition) {
  if (Instance) Instance->jumpButtonfaded = condition;
}
void MobileManager::ActivateAction2Button(bool condition) {
  if (Instance) Instance->action2ButtonActive = condition;
}
void MobileManager::ShowWalkingButtons() {
  FadeJumpButton(false);
  ActivateAction2Button(false);
}
