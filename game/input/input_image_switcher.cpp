#include "game/input/input_image_switcher.h"

#include "engine/object/object.h"
#include "game/input/my_input.h"

COMPONENTS(InputImageSwitcher);

void InputImageSwitcher::Frame() {
  if (keyboard_ != MyInput::IsKeyboardInUse()) Show(MyInput::IsKeyboardInUse());
}

void InputImageSwitcher::Show(bool keyboard) {
  keyboard_ = keyboard;
  const auto& sprites = keyboard ? keyboardSprites : joyStickSprites;
  for (size_t i = 0; i < spriteRenderers.size(); ++i) spriteRenderers[i]->sprite = sprites.at(i);
  for (size_t i = 0; i < canvasImages.size(); ++i) canvasImages[i]->sprite = sprites.at(i);
  for (Ref<Object>& object : enabledKeyboardObjects) object->SetActive(keyboard);
  for (Ref<Object>& object : enabledJoystickObjects) object->SetActive(!keyboard);
}
