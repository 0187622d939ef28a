/*
 * Switches the object in gameObj on or off when a clip calls one of its two methods; gameObj has
 * to be set before either call.
 */
#include "engine/object/object.h"
#include "game/foundation/object_switches.h"

namespace {

// Lets a clip show something, and hide it.
class SetActiveFromAnimation : public Component {
 public:
  Ref<Object> gameObj;

  void ActivateGameObject() {
    gameObj->SetActive(true);
    // The colliders come on only after the object itself is active.
    myClasses::ColliderManager::EnableAll2DColliders(*gameObj, true);
  }
  void DeactivateGameObject() { gameObj->SetActive(false); }

 private:
  BOOST_DESCRIBE_CLASS(SetActiveFromAnimation, (Component),
                       (gameObj, ActivateGameObject, DeactivateGameObject), (), ())
};

COMPONENTS(SetActiveFromAnimation);

}  // namespace
