/*
 * Sets one parameter of its own object's animator, a trigger or a bool, after a delay.
 * `dictionaryType` decides what starts it: the level's beginning, a call of SetAnimationState, or
 * a moment for which Start registers it with AdditionalObjectsToTrigger. The derived class adds
 * the first entry of a collider as another start. Each way ends in the same coroutine.
 */
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/world/additional_objects_to_trigger.h"

namespace {

// Tells its animator something: when the level begins, when one special moment comes, or when it is
// asked to.
class TriggerAnimation : public Component {
 public:
  enum parameterTypes { TRIGGER, BOOLEAN };
  BOOST_DESCRIBE_NESTED_ENUM(parameterTypes, TRIGGER, BOOLEAN)
  using Moment = AdditionalObjectsToTrigger::dictionaryTypes;

  parameterTypes parfametertype = TRIGGER;
  Moment dictionaryType = AdditionalObjectsToTrigger::SIMPLE;
  std::string animatorParameterName;
  bool booleanCondition = false;
  float timedelay = 0;

  // Each call runs a wait of its own: two calls within `timedelay` tell the animator twice.
  void SetAnimationState() { Run(SetAnimationStateCoroutine()); }

  void Start() override {
    if (dictionaryType == AdditionalObjectsToTrigger::TRIGGER_AT_START) SetAnimationState();
    else if (dictionaryType != AdditionalObjectsToTrigger::SIMPLE)
      AdditionalObjectsToTrigger::AddAnimationTriggerToDictionary(*this, dictionaryType);
  }

  void Check(Proof& proof) override {
    proof.ExpectParameter(object().Get<Animator>(), animatorParameterName, "animatorParameterName");
  }

 private:
  Routine SetAnimationStateCoroutine() {
    co_await Seconds(timedelay);
    // Animator and fields are read after the wait, so a `booleanCondition` changed meanwhile
    // counts with its new value.
    Ref<Animator> animator = object().Get<Animator>();
    if (parfametertype == BOOLEAN) animator->SetBool(animatorParameterName, booleanCondition);
    else animator->SetTrigger(animatorParameterName);
  }

  BOOST_DESCRIBE_CLASS(TriggerAnimation, (Component),
                       (parfametertype, dictionaryType, animatorParameterName, booleanCondition,
                        timedelay, SetAnimationState),
                       (), ())
};

// Does so when somebody comes in, once.
class TriggerAnimation_WithTrigger : public TriggerAnimation {
 public:
  void TriggerEnter(Collider&) override {
    // The exchange yields the old value and clears it, so only the first entry gets through. Start
    // is inherited, so `dictionaryType` still has its effect as well.
    if (std::exchange(triggerActive, false)) SetAnimationState();
  }

 private:
  bool triggerActive = true;

  BOOST_DESCRIBE_CLASS(TriggerAnimation_WithTrigger, (TriggerAnimation), (), (), ())
};

COMPONENTS(TriggerAnimation, TriggerAnimation_WithTrigger);

}  // namespace
