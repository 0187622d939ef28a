#include "engine/physics/collider.h"
#include "game/hero/just_head.h"
#include "game/play/hero.h"

namespace {

// Holds the hero, or the head that he begins as, or lets him go.
class ControllTrigger : public Component {
 public:
  bool blockMovement = false;

  void TriggerEnter(Collider& other) override {
    if (other.object().tag() != "Player") return;
    if (Ref<JustHead> head = other.object().Get<JustHead>()) head->blockMovement = blockMovement;
    else if (Ref<Hero> hero = other.object().Get<Hero>()) hero->blockMovent = blockMovement;
  }

 private:
  BOOST_DESCRIBE_CLASS(ControllTrigger, (Component), (blockMovement), (), ())
};

COMPONENTS(ControllTrigger);

}  // namespace
