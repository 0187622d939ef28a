#include "game/foundation/object_tree.h"
#include "game/world/activation_triggers.h"

namespace {

// Beside an activation trigger: of all its scenes, what that wakes plays the one of this number.
class HeroCinematics : public Component, public ActivationConfiguration {
 public:
  int cinematicIndex = 0;

  void Configure(const std::vector<Ref<Object>>& things) override {
    if (!things.empty()) Activate(*things.front());
  }
  void Activate(Object& activationObject) const {
    Ref<Animator> animator = myClasses::AnimationManager::GetMainAnimator(activationObject);
    if (!animator) return;
    animator->SetInt("cinematic_index", cinematicIndex);
    animator->SetTrigger("activate");
  }

 private:
  BOOST_DESCRIBE_CLASS(HeroCinematics, (Component), (cinematicIndex), (), ())
};

COMPONENTS(HeroCinematics);

}  // namespace
