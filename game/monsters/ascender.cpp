// Seen from its other side a D is a small d, so a stem grows out of the doom that turns to the
// left.
#include "engine/object/object.h"
#include "engine/time/time.h"

namespace {

constexpr float kGrows = 0.2f;  // seconds

class Ascender : public Component {
 public:
  void Start() override { Show(IsNeeded()); }
  void Frame() override {
    float wanted = IsNeeded(), step = Time::delta() / kGrows;
    if (height_ != wanted) Show(glm::clamp(wanted, height_ - step, height_ + step));
  }

 private:
  bool IsNeeded() const { return transform().scale().x < 0; }
  void Show(float height) {
    height_ = height;
    transform().SetLocalScale(vec2(1, height));
  }

  float height_ = 0;

  BOOST_DESCRIBE_CLASS(Ascender, (Component), (), (), ())
};

COMPONENTS(Ascender);

}  // namespace
