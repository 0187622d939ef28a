#include "engine/animation/animator.h"
#include "engine/physics/collider.h"

namespace {

// Below a plate that sinks: its clip waits for as long as somebody stands in the way.
class Careful : public Component {
 public:
  Ref<Animator> clip;

  void TriggerEnter(Collider&) override { clip->speed = ++below_ > 0 ? 0 : 1; }
  void TriggerExit(Collider&) override { clip->speed = --below_ > 0 ? 0 : 1; }

 private:
  int below_ = 0;  // colliders of his

  BOOST_DESCRIBE_CLASS(Careful, (Component), (clip), (), ())
};

COMPONENTS(Careful);

}  // namespace
