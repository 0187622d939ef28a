#include "engine/object/object.h"

namespace {

// Stays beside another thing, such as a shadow below what floats.
class Constrain : public Component {
 public:
  Ref<Transform> masterTransform;
  vec2 offset{0};
  bool doNotConstrainX = false, doNotConstrainY = false;  // it keeps its own

  void Frame() override {
    if (!masterTransform) return;
    vec3 place = transform().position();
    vec2 beside = vec2(masterTransform->position()) + offset;
    if (!doNotConstrainX) place.x = beside.x;
    if (!doNotConstrainY) place.y = beside.y;
    transform().SetPosition(place);
  }

 private:
  BOOST_DESCRIBE_CLASS(Constrain, (Component),
                       (masterTransform, offset, doNotConstrainX, doNotConstrainY), (), ())
};

COMPONENTS(Constrain);

}  // namespace
