#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "game/words/letter_behaviour.h"

namespace {

// Below a plate that sinks: its clip waits for as long as somebody stands in the way,
// or what he holds over his head.
class Careful : public Component {
 public:
  Ref<Animator> clip;

  void TriggerEnter(Collider&) override { ++below_; }
  void TriggerExit(Collider&) override { --below_; }
  void Frame() override {
    Bounds place = object().Get<Collider>()->bounds();
    bool waits = below_ > 0 || LetterBehaviour::HeldUpInto(place);
    if (waits != std::exchange(waits_, waits)) clip->speed = waits ? 0 : 1;
  }

 private:
  int below_ = 0;  // colliders of his
  bool waits_ = false;

  BOOST_DESCRIBE_CLASS(Careful, (Component), (clip), (), ())
};

COMPONENTS(Careful);

}  // namespace
