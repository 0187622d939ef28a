#include "engine/graphics/camera.h"
#include "engine/object/object.h"

namespace {

// Goes along with the camera by a share of its way, so that far things hardly seem to move.
class FarAway : public Component {
 public:
  static constexpr int kLateOrder = Camera::kIsThere;

  float distance = 0.5f;  // 1: as far as the sky; 0: where the play is; below: nearer to the eye

  void Start() override { home_ = transform().position(); }
  void Late() override {
    if (Ref<Camera> camera = Camera::Main())
      transform().SetPosition(home_ + vec2(camera->transform().position()) * distance);
  }

 private:
  vec2 home_{0};  // seen from a camera in the middle of the world

  BOOST_DESCRIBE_CLASS(FarAway, (Component), (distance), (), ())
};

COMPONENTS(FarAway);

}  // namespace
