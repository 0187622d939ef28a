/*
 * Hands a call to activate on to the object's main animator, through a parameter named "activate"
 * that has to be a trigger or a bool there, as activationType says.
 */
#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "game/foundation/object_tree.h"

namespace {

// Begins to be active when an activation trigger wakes it.
class SimpleActivation : public Component {
 public:
  enum ActivationType { trigger, boolean };
  BOOST_DESCRIBE_NESTED_ENUM(ActivationType, trigger, boolean)
  ActivationType activationType = trigger;

  void Activate() {
    Ref<Animator> animator = myClasses::AnimationManager::GetMainAnimator(object());
    // A bool holds until Deactivate clears it, while a trigger is used up by the transition that
    // takes it.
    if (activationType == boolean) animator->SetBool("activate", true);
    else animator->SetTrigger("activate");
  }
  void Deactivate() {
    myClasses::AnimationManager::GetMainAnimator(object())->SetBool("activate", false);
  }

  void Check(Proof& proof) override {
    proof.ExpectParameter(myClasses::AnimationManager::GetMainAnimator(object()), "activate",
                          "activationType");
  }

 private:
  BOOST_DESCRIBE_CLASS(SimpleActivation, (Component), (activationType, Activate, Deactivate), (),
                       ())
};

COMPONENTS(SimpleActivation);

}  // namespace
