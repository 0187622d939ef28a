/*
 * Dims and lights the images of the one Hud, through static calls that do nothing without an
 * Instance. For the arrows only the alpha changes, while the jump button also notes its state and
 * the second action button passes it on to TakeTouches.
 */
#include "game/play/hud.h"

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

void Hud::ActivateAction2Button(bool condition) {
  if (!Instance) return;
  SetAlpha(Instance->actionButton2, condition ? 1 : kFaded);
  TakeTouches(Instance->actionButton2, condition);
}

void Hud::FadeJumpButton(bool condition) {
  if (!Instance) return;
  Instance->jumpButtonfaded = condition;
  SetAlpha(Instance->jumpButton, condition ? kFaded : 1);
}

void Hud::FadetoggleScramblerButton() { scrambleButtonfaded = !scrambleButtonfaded; }
