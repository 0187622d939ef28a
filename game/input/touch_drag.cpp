#include "game/input/touch_drag.h"

#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

COMPONENTS(TouchDrag);

void TouchDrag::Frame() {
  bool press = Input::Held(Key::Mouse0) && !pressed_;
  pressed_ = Input::Held(Key::Mouse0);
  if (!pressed_) thing_ = nullptr;
  if (press) {
    auto pressed = Physics::AllAt(object().Get<Camera>()->ToWorld(Input::mouse()));
    if (!pressed.empty()) thing_ = pressed.front()->transform();
  }
  if (thing_)
    thing_->SetPosition(vec3(vec2(Camera::Main()->ToWorld(Input::mouse())) + vec2(0, 1), 0));
}
