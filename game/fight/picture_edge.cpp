// Where the camera stands still, its picture ends at a wall: nobody walks off his own page. The
// screen says where that is.
#include "engine/graphics/camera.h"
#include "engine/object/object.h"

namespace {

class PictureEdge : public Component {
 public:
  static constexpr int kLateOrder = Camera::kIsThere;

  void Late() override {
    if (Ref<Camera> camera = Camera::Main())
      transform().SetPosition(vec2(camera->view().min.x, transform().position().y));
  }

 private:
  BOOST_DESCRIBE_CLASS(PictureEdge, (Component), (), (), ())
};

COMPONENTS(PictureEdge);

}  // namespace
