#include "engine/object/object.h"

namespace {

// Stands still while what it hangs on rolls.
class KeepRotation : public Component {
 public:
  float angle = 0;

  void Late() override {
    if (transform().angle() != angle) transform().SetAngle(angle);
  }

 private:
  BOOST_DESCRIBE_CLASS(KeepRotation, (Component), (angle), (), ())
};

COMPONENTS(KeepRotation);

}  // namespace
