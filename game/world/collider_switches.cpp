// Colliders that are there for a while.
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "game/play/hero.h"
#include "game/play/world.h"

namespace {

// Lets whoever comes in pass through something, such as a floor at the top of a ladder.
class ColliderDeactivator : public Component {
 public:
  Ref<Collider> myCollider;
  bool activateOnTriggerExit = false;
  bool checkGettingOutOfLadder = false;  // only for a hero who leaves a ladder

  void TriggerEnter(Collider&) override {
    Ref<Hero> hero = World::myHeroController;
    if (triggerEntered || (checkGettingOutOfLadder && !(hero && hero->getOutOfLadder))) return;
    triggerEntered = true;
    myCollider->SetEnabled(false);
    Log::Game("Collider deactivated");
  }
  void TriggerExit(Collider&) override {
    if (std::exchange(triggerEntered, false) && activateOnTriggerExit) myCollider->SetEnabled(true);
  }

 private:
  bool triggerEntered = false;

  BOOST_DESCRIBE_CLASS(ColliderDeactivator, (Component),
                       (myCollider, activateOnTriggerExit, checkGettingOutOfLadder), (), ())
};

class EnableColliderWithTrigger : public Component {
 public:
  Ref<Collider> thisCollider;

  void TriggerEnter(Collider&) override {
    if (std::exchange(triggerActive, false)) thisCollider->SetEnabled(true);
  }

 private:
  bool triggerActive = true;

  BOOST_DESCRIBE_CLASS(EnableColliderWithTrigger, (Component), (thisCollider), (), ())
};

COMPONENTS(ColliderDeactivator, EnableColliderWithTrigger);

}  // namespace
