#include "engine/physics/collider.h"
#include "game/words/letter_behaviour.h"

namespace {

// Letters that come into its trigger keep their x from then on, and have one plain box.
class ConstrainLetterAxes : public Component {
 public:
  void TriggerEnter(Collider& other) override {
    Ref<LetterBehaviour> letter = other.object().Get<LetterBehaviour>();
    if (!letter) return;
    letter->SetupHorizontalConstrain();
    letter->SwitchToOneCollider();
  }

 private:
  BOOST_DESCRIBE_CLASS(ConstrainLetterAxes, (Component), (), (), ())
};

COMPONENTS(ConstrainLetterAxes);

}  // namespace
