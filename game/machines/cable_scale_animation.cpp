#include "engine/object/object.h"

namespace {

// A cable between its own place and a part that moves above it.
class CableScaleAnimation : public Component {
 public:
  Ref<Transform> topTransform;
  float scaleFactor = 1;  // of its picture's length

  void Frame() override {
    float length = topTransform->position().y - transform().position().y;
    transform().SetLocalScale({1, length * scaleFactor, 1});
  }

 private:
  BOOST_DESCRIBE_CLASS(CableScaleAnimation, (Component), (topTransform, scaleFactor), (), ())
};

COMPONENTS(CableScaleAnimation);

}  // namespace
