#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

namespace {

constexpr vec2 kAbovePointer{0, 1};

// Belongs on a camera: whatever the mouse or the first finger presses, of the layers that this one
// sees, hangs on to it, a little above, until it is let go.
class TouchDrag : public Component {
 public:
  bool WiiU = false;  // a device whose screen is none to drag things on

  void Frame() override {
    if (WiiU) return;
    bool before = std::exchange(pressed_, Input::Held(Key::Mouse0));
    if (!pressed_) thing_ = nullptr;
    else if (!before) thing_ = ThingAt(Input::mouse());
    if (thing_)
      thing_->SetPosition(vec3(vec2(Camera::Main()->ToWorld(Input::mouse())) + kAbovePointer, 0));
  }

 private:
  Ref<Transform> ThingAt(vec2 pixel) const {
    const Camera& eye = *object().Get<Camera>();
    auto pressed = Physics::AllAt(eye.ToWorld(pixel), eye.mask);
    return pressed.empty() ? nullptr : Ref<Transform>(pressed.front()->transform());
  }

  Ref<Transform> thing_;
  bool pressed_ = false;

  BOOST_DESCRIBE_CLASS(TouchDrag, (Component), (WiiU), (), ())
};

COMPONENTS(TouchDrag);

}  // namespace
