// Shows the player the buttons of the device in use: pictures of keys, or of a pad's buttons.
#pragma once
#include <vector>

#include "engine/graphics/sprite_renderer.h"
#include "engine/ui/image.h"

class InputImageSwitcher : public Component {
 public:
  // Renderer k and image k show picture k.
  std::vector<Ref<SpriteRenderer>> spriteRenderers;
  std::vector<Ref<Image>> canvasImages;
  std::vector<Loaded<Sprite>> keyboardSprites, joyStickSprites;
  // Shown only with the pictures of that device, and while no finger is used.
  std::vector<Ref<Object>> enabledKeyboardObjects, enabledJoystickObjects;

  void SetKeyboardSprites() { Show(Device::Keyboard); }  // until another device is used
  void SetJoystickSprites() { Show(Device::Joystick); }

  void Frame() override;

 private:
  enum class Device { None, Keyboard, Joystick, Touch };
  void Show(Device device);

  Device shown_ = Device::None;

  BOOST_DESCRIBE_CLASS(InputImageSwitcher, (Component),
                       (spriteRenderers, canvasImages, keyboardSprites, joyStickSprites,
                        enabledKeyboardObjects, enabledJoystickObjects, SetKeyboardSprites,
                        SetJoystickSprites),
                       (), ())
};
