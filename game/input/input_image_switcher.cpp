/*
 * Frame asks MyInput for the device in use, touch first, then the keyboard, and calls Show only
 * when that differs from shown_, so pictures and objects are not set anew in every frame.
 */
#include "game/input/input_image_switcher.h"

#include "engine/object/object.h"
#include "game/input/my_input.h"

COMPONENTS(InputImageSwitcher);

void InputImageSwitcher::Frame() {
  Device used = MyInput::IsTouchInUse()      ? Device::Touch
                : MyInput::IsKeyboardInUse() ? Device::Keyboard
                                             : Device::Joystick;
  if (used != shown_) Show(used);
}

void InputImageSwitcher::Show(Device device) {
  shown_ = device;
  // Touch takes the keyboard's pictures, yet below it switches off both lists of objects.
  const auto& sprites = device == Device::Joystick ? joyStickSprites : keyboardSprites;
  for (size_t i = 0; i < spriteRenderers.size(); ++i) spriteRenderers[i]->sprite = sprites.at(i);
  for (size_t i = 0; i < canvasImages.size(); ++i) canvasImages[i]->sprite = sprites.at(i);
  for (Ref<Object>& object : enabledKeyboardObjects) object->SetActive(device == Device::Keyboard);
  for (Ref<Object>& object : enabledJoystickObjects) object->SetActive(device == Device::Joystick);
}
