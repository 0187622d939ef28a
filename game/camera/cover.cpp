#include "engine/graphics/camera.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"

namespace {

// Lays its sprite over all that the camera sees, whatever the shape of the screen.
class Cover : public Component {
 public:
  static constexpr int kLateOrder = Camera::kIsThere;

  bool stretched = false;  // or else it keeps its shape, and stands over the edges

  void Start() override { renderer_ = object().Get<SpriteRenderer>(); }
  void Late() override {
    Bounds view = Camera::Main()->view();
    vec2 scale = view.size() / renderer_->sprite->size();
    if (!stretched) scale = vec2(std::max(scale.x, scale.y));
    transform().SetPosition(view.center());
    transform().SetLocalScale(scale);
  }

 private:
  Ref<SpriteRenderer> renderer_;

  BOOST_DESCRIBE_CLASS(Cover, (Component), (stretched), (), ())
};

COMPONENTS(Cover);

}  // namespace
