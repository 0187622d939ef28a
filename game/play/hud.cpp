#include "game/play/hud.h"

#include "engine/log.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "game/foundation/switches.h"

COMPONENTS(Hud);

namespace {
constexpr float kFaded = 0.3f, kArrowOn = 0.8f, kArrowOff = 0.2f;  // alpha
}  // namespace

void Hud::SetUpArrorActive(bool condition) {
  if (Instance) SetAlpha(Instance->upArrowImg, condition ? kArrowOn : kArrowOff);
}

void Hud::SetDownArrorActive(bool condition) {
  if (Instance) SetAlpha(Instance->downArrowImg, condition ? kArrowOn : kArrowOff);
}

void Hud::SetButtonActive(const Ref<Image>& button, bool condition) {
  if (!button) return;
  button->SetEnabled(condition);
  TakeTouches(button, condition);
}

void Hud::ActivateAction2Button(bool condition) {
  if (!Instance) return;
  SetAlpha(Instance->actionButton2, condition ? 1 : kFaded);
  TakeTouches(Instance->actionButton2, condition);
}

void Hud::FadeJumpButton(bool condition) {
  if (!Instance || !visible) return;
  Instance->jumpButtonfaded = condition;
  SetAlpha(Instance->jumpButton, condition ? kFaded : 1);
}

void Hud::ShowActionButton() {
  SwitchParent(actionButton, true);
  actionButtonfaded = true;
}

void Hud::SetJumpButtonActive() { SwitchParent(jumpButton, true); }

void Hud::FadetoggleScramblerButton() {
  if (!visible) return;
  scrambleButtonfaded = !scrambleButtonfaded;
  SetAlpha(scrambleButton, scrambleButtonfaded ? kFaded : 1);
}

void Hud::SetUIVisible(bool value, float timeToWait) {
  if (!Instance) return;
  Log::Game("Set Ui visible: ", value);
  visible = value;
  Instance->Run(Instance->SetPlayButtonsActive(value, timeToWait));
}

void Hud::SetPlayButtonsActiveFromCinematic(bool condition, float timeToWait) {
  if (!Instance) return;
  Log::Game("SetPlayActive triggered from Cinematic.");
  Instance->ResetJoystickTouch();
  Instance->Run(Instance->SetPlayButtonsActive(condition, timeToWait));
}

void Hud::ShowControls(bool condition) {
  Ref<Object> controls = Instance ? Instance->allPlayButtons : nullptr;
  if (auto sheet = controls ? controls->Get<Canvas>() : nullptr) sheet->SetEnabled(condition);
}
