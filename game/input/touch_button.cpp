/*
 * Polls the joystick for a steady first-finger touch in an area measured once, then calls
 * m_ClickDelegate before the scene's bindings.
 */
#include "game/input/touch_button.h"

#include "engine/ui/canvas.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"

COMPONENTS(TouchButton);

void TouchButton::Start() {
  area_ = object().Get<RectTransform>()->on_canvas();
  if (Ref<Canvas> canvas = object().GetAbove<Canvas>())
    sheet_ = canvas->object().Get<RectTransform>();
}

void TouchButton::Frame() {
  const Ref<TouchJoystick>& touch = MyInput::m_TouchJoyStick;
  // Without a canvas above, the area counts in the joystick's units.
  if (!touch || !touch->SteadyTouchDown(area_, 0, sheet_.get())) return;
  m_ClickDelegate();
  for (const Binding& binding : m_OnClickEvent) binding.Call();
}
