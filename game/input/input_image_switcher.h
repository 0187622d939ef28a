// Shows the player the buttons of the device in use: pictures of keys, or of a pad's buttons.
#pragma once
#include <optional>
#include <vector>

#include "engine/graphics/sprite_renderer.h"
#include "engine/ui/image.h"

class InputImageSwitcher : public Component {
 public:
  // Renderer k and image k show picture k.
  std::vector<Ref<SpriteRenderer>> spriteRenderers;
  std::vector<Ref<Image>> canvasImages;
  std::vector<Loaded<Sprite>> keyboardSprites, joyStickSprites;
  // Shown only with the pictures of that device.
  std::vector<Ref<Object>> enabledKeyboardObjects, enabledJoystickObjects;

  // For those who bring a switcher back that was disabled and has missed a change.
  void SetKeyboardSprites() { Show(true); }
  void SetJoystickSprites() { Show(false); }

  void Frame() override;

 private:
  void Show(bool keyboard);

  std::optional<bool> keyboard_;  // what is shown

  BOOST_DESCRIBE_CLASS(InputImageSwitcher, (Component),
                       (spriteRenderers, canvasImages, keyboardSprites, joyStickSprites,
                        enabledKeyboardObjects, enabledJoystickObjects),
                       (), ())
};
