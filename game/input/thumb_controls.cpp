#include "engine/object/object.h"
#include "engine/time/time.h"
#include "engine/ui/canvas.h"
#include "game/input/my_input.h"

namespace {

// On its canvas lies what thumbs can press. It fades while the player uses keys or a pad, and comes
// back with the first touch, which it hears all the same.
class ThumbControls : public Component {
 public:
  void Frame() override {
    float& alpha = object().Get<Canvas>()->alpha;
    float step = Time::real_delta() / (MyInput::IsTouchInUse() ? kComes : -kGoes);
    alpha = Clamp01(alpha + step);
  }

 private:
  static constexpr float kComes = 0.1f, kGoes = 0.4f;  // seconds

  BOOST_DESCRIBE_CLASS(ThumbControls, (Component), (), (), ())
};

COMPONENTS(ThumbControls);

}  // namespace
