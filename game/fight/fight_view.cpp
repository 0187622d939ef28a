// The eye of the last fight's scenes: before it and after it, a clip moves it and says how much it
// sees. Narrower screens see more above and below, so that all of them are as wide.
#include "engine/graphics/camera.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/camera/camera_follow.h"

namespace {

class FightView : public Component {
 public:
  static constexpr int kLateOrder = CameraFollow::kLateOrder;  // and after it

  bool films = false;
  float height = 20;  // half of what it sees; more on narrow screens
  float follows = 3;  // of the way to there, a second

  void Late() override {
    Ref<Camera> camera = Camera::Main();
    if (!films || !camera || !CameraFollow::thisTransform) return;
    CameraFollow::on = CameraFollow::cinematicCamera = false;
    float way = Clamp01(follows * Time::delta());
    Transform& rig = *CameraFollow::thisTransform;
    rig.SetPosition(Lerp(vec2(rig.position()), vec2(transform().position()), way));
    camera->size = Lerp(camera->size, height, way);
  }

 private:
  BOOST_DESCRIBE_CLASS(FightView, (Component), (films, height, follows), (), ())
};

COMPONENTS(FightView);

}  // namespace
