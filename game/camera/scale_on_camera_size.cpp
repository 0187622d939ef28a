#include "engine/graphics/camera.h"
#include "engine/object/object.h"
#include "game/foundation/developer_cfg.h"

namespace {

// Lets its object keep its size on a touch screen while the main camera zooms.
class ScaleOnCameraSize : public Component {
 public:
  float m_Scaling = 0.2f;  // for each unit that the camera sees upwards

  void Create() override {
    if (!DeveloperCfg::IsMobile()) SetEnabled(false);
  }
  void Frame() override {
    if (Ref<Camera> camera = Camera::Main())
      transform().SetLocalScale(vec2(camera->size * m_Scaling));
  }

 private:
  BOOST_DESCRIBE_CLASS(ScaleOnCameraSize, (Component), (m_Scaling), (), ())
};

COMPONENTS(ScaleOnCameraSize);

}  // namespace
