// Small things that a level is scripted with: each does one thing when somebody comes in, when a
// clip calls it, or in every frame.
#include "engine/animation/animator.h"
#include "engine/graphics/light.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/foundation/object_switches.h"
#include "game/foundation/object_tree.h"
#include "game/hero/just_head.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"
#include "game/world/activation_triggers.h"
#include "game/world/thing.h"

namespace {

// ---- clips

// Tells its animator something: when the level begins, when one special moment comes, or when it is
// asked to.
class TriggerAnimation : public Component {
 public:
  enum parameterTypes { TRIGGER, BOOLEAN };
  BOOST_DESCRIBE_NESTED_ENUM(parameterTypes, TRIGGER, BOOLEAN)
  using Moment = AdditionalObjectsToTrigger::dictionaryTypes;

  // BOOLEAN writes booleanCondition into the parameter, TRIGGER fires it and leaves
  // booleanCondition unread.
  parameterTypes parfametertype = TRIGGER;
  // With SIMPLE nothing happens by itself: SetAnimationState must then be called, by a clip or by
  // a derived class.
  Moment dictionaryType = AdditionalObjectsToTrigger::SIMPLE;
  std::string animatorParameterName;
  bool booleanCondition = false;
  float timedelay = 0;

  // Returns at once, and the animator hears of it only after timedelay. Nothing here cancels a
  // call that is still waiting.
  void SetAnimationState() { Run(SetAnimationStateCoroutine()); }

  // One moment is handled here, SIMPLE waits to be called, and any other value files this object
  // under its moment, for whoever works through that dictionary.
  void Start() override {
    if (dictionaryType == AdditionalObjectsToTrigger::TRIGGER_AT_START) SetAnimationState();
    else if (dictionaryType != AdditionalObjectsToTrigger::SIMPLE)
      AdditionalObjectsToTrigger::AddAnimationTriggerToDictionary(object(), dictionaryType);
  }

  void Check(Proof& proof) override {
    proof.ExpectParameter(object().Get<Animator>(), animatorParameterName, "animatorParameterName");
  }

 private:
  // The animator is looked up after the wait, on this very object and not below it. It must have
  // one, which Check looks for beforehand.
  Routine SetAnimationStateCoroutine() {
    co_await Seconds(timedelay);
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
  // Whoever comes in counts, whatever his tag. The flag is read and cleared in one step, before
  // timedelay has run, so a second visitor during the wait starts nothing.
  void TriggerEnter(Collider&) override {
    if (std::exchange(triggerActive, false)) SetAnimationState();
  }

 private:
  bool triggerActive = true;

  BOOST_DESCRIBE_CLASS(TriggerAnimation_WithTrigger, (TriggerAnimation), (), (), ())
};

// Lets its clip tell other things of the segment something, by the place in the list.
class TriggerAnimationEvents : public Component {
 public:
  // The parameter may be a trigger or a flag: which of the two it has to be depends on the method
  // that the clip calls.
  struct Call {
    ThingRef thing;
    std::string trigger;
    BOOST_DESCRIBE_CLASS(Call, (), (thing, trigger), (), ())
  };
  // Clips know these by number, counted from 0: a clip that passes 1 means calls[1]. Putting a new
  // one anywhere but at the end shifts the numbers that existing clips use.
  std::vector<Call> calls;

  void TriggerAnimation_AnimationIndex(int animationIndex) {
    if (Ref<Animator> animator = AnimatorOf(animationIndex))
      animator->SetTrigger(calls[animationIndex].trigger);
  }
  // Only ever sets the flag; nothing in this class takes it back.
  void SetAnimationBoolTrue_AnimationIndex(int animationIndex) {
    if (Ref<Animator> animator = AnimatorOf(animationIndex))
      animator->SetBool(calls[animationIndex].trigger, true);
  }

  // The parameter is looked at only if the thing was found, since there is no animator to ask
  // otherwise. Include::Everything lets an animator count that isn't active yet.
  void Check(Proof& proof) override {
    for (const Call& call : calls) {
      Ref<Object> thing = call.thing.In(*this);
      if (proof.Expect(bool(thing), "calls", "the name of a thing of its segment"))
        proof.ExpectParameter(thing->GetBelow<Animator>(Include::Everything), call.trigger,
                              "calls");
    }
  }

 private:
  // An index outside the list, a negative one too, makes at() throw, so the callers may use plain
  // brackets once they have an animator. The thing is looked up anew at each call, because a death
  // may have put another object under its name. Without a thing or an animator the call does
  // nothing.
  Ref<Animator> AnimatorOf(int index) const {
    Ref<Object> thing = calls.at(index).thing.In(*this);
    return thing ? thing->GetBelow<Animator>() : nullptr;
  }

  BOOST_DESCRIBE_CLASS(TriggerAnimationEvents, (Component),
                       (calls, TriggerAnimation_AnimationIndex,
                        SetAnimationBoolTrue_AnimationIndex),
                       (), ())
};

// Tells its animator that the hero is back, once for each death.
class TriggerOnHeroDied : public Component {
 public:
  std::string mTriggerName;

  // Death is noted while heroDied is true, but the trigger waits for a frame in which heroDied is
  // false and respawn is true. Clearing the note there keeps it to one trigger, even if respawn
  // stays true for several frames.
  void Frame() override {
    if (Hero::heroDied) mHeroDied = true;
    else if (mHeroDied && Hero::respawn) {
      mHeroDied = false;
      object().Get<Animator>()->SetTrigger(mTriggerName);
    }
  }

  void Check(Proof& proof) override {
    proof.ExpectParameter(object().Get<Animator>(), mTriggerName, "mTriggerName");
  }

 private:
  bool mHeroDied = false;

  BOOST_DESCRIBE_CLASS(TriggerOnHeroDied, (Component), (mTriggerName), (), ())
};

// Begins to be active when an activation trigger wakes it.
class SimpleActivation : public Component {
 public:
  enum ActivationType { trigger, boolean };
  BOOST_DESCRIBE_NESTED_ENUM(ActivationType, trigger, boolean)
  ActivationType activationType = trigger;

  // The parameter is called "activate" in both cases; activationType only says whether it is a
  // flag or a trigger.
  void Activate() {
    Ref<Animator> animator = myClasses::AnimationManager::GetMainAnimator(object());
    if (activationType == boolean) animator->SetBool("activate", true);
    else animator->SetTrigger("activate");
  }
  // The counterpart of Activate for the boolean type: it lowers the flag that was raised there.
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

// Opens the splitting machine for whoever comes in, or closes it behind him.
class CloseGateTriggerScript : public Component {
 public:
  bool mCondition = false;  // open

  // The first visitor uses this up, whether it opens or closes: the mark is set before mCondition
  // is looked at.
  void TriggerEnter(Collider&) override {
    if (std::exchange(mClosedForever, true)) return;
    if (mCondition) Tell("makeOpen");
    else Run(CloseSplit());
  }

 private:
  static constexpr float kClosesAfter = 1;

  // Looks for the machine by its tag at each call, so it needs no reference to it. Where there is
  // no machine, or it has no animator, nothing is told.
  static void Tell(const char* trigger) {
    Ref<Object> machine = FindTagged("Split_Machine");
    Ref<Animator> animator = machine ? machine->GetBelow<Animator>() : nullptr;
    if (animator) animator->SetTrigger(trigger);
  }
  // The machine is looked up after the wait, so it is the one that stands there then that closes.
  static Routine CloseSplit() {
    co_await Seconds(kClosesAfter);
    Tell("makeClose");
  }
  bool mClosedForever = false;

  BOOST_DESCRIBE_CLASS(CloseGateTriggerScript, (Component), (mCondition), (), ())
};

// ---- colliders and objects

// What kills is neither deadly nor to be seen while a white bubble covers it.
class DeathTriggerDeactivation : public Component {
 public:
  Ref<Collider> myCollider;
  Ref<SpriteRenderer> mySpriterenderer;
  Ref<Light> myLight;

  // The collider's own state serves as memory: sprite and light are written only when it changes.
  // When a bubble arrives, deadly is false and the collider still on, so all three go off; in the
  // next frame both are false and it returns early. The bubble test also runs while the collider
  // is off, or it could never come on again. The collider must be set; sprite and light may be
  // missing.
  void Frame() override {
    bool deadly = !WordCraft::WhiteBubblesIntersectWithCollider(*myCollider);
    if (deadly == myCollider->enabled()) return;
    myCollider->SetEnabled(deadly);
    if (mySpriterenderer) mySpriterenderer->SetEnabled(deadly);
    if (myLight) myLight->SetEnabled(deadly);
  }

 private:
  BOOST_DESCRIBE_CLASS(DeathTriggerDeactivation, (Component),
                       (myCollider, mySpriterenderer, myLight), (), ())
};

// Lets whoever comes in pass through something, such as a floor at the top of a ladder.
class ColliderDeactivator : public Component {
 public:
  Ref<Collider> myCollider;
  bool activateOnTriggerExit = false;
  bool checkGettingOutOfLadder = false;  // only for a hero who leaves a ladder

  // A visitor who is turned away by the ladder check leaves triggerEntered false, so his leaving
  // changes nothing either. While it is true, further visitors are ignored.
  void TriggerEnter(Collider&) override {
    Ref<Hero> hero = World::myHeroController;
    if (triggerEntered || (checkGettingOutOfLadder && !(hero && hero->getOutOfLadder))) return;
    triggerEntered = true;
    myCollider->SetEnabled(false);
    Log::Game("Collider deactivated");
  }
  // The exchange stands first so that the mark is cleared even when activateOnTriggerExit is
  // false; otherwise a later visitor would find it still set. The collider is switched on only if
  // an entry here had switched it off.
  void TriggerExit(Collider&) override {
    if (std::exchange(triggerEntered, false) && activateOnTriggerExit) myCollider->SetEnabled(true);
  }

 private:
  bool triggerEntered = false;

  BOOST_DESCRIBE_CLASS(ColliderDeactivator, (Component),
                       (myCollider, activateOnTriggerExit, checkGettingOutOfLadder), (), ())
};

// Switches a collider on at the first entry and leaves it on: nothing here turns it off or makes
// the trigger ready again.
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

// For clips.
class SetActiveFromAnimation : public Component {
 public:
  // Must be set: both methods use it without asking.
  Ref<Object> gameObj;

  // The object is made active first, then its colliders are enabled in a call of their own.
  // DeactivateGameObject only does the first part in reverse.
  void ActivateGameObject() {
    gameObj->SetActive(true);
    myClasses::ColliderManager::EnableAll2DColliders(*gameObj, true);
  }
  void DeactivateGameObject() { gameObj->SetActive(false); }

 private:
  BOOST_DESCRIBE_CLASS(SetActiveFromAnimation, (Component),
                       (gameObj, ActivateGameObject, DeactivateGameObject), (), ())
};

// ---- the hero

// Holds the hero, or the head that he begins as, or lets him go.
class ControllTrigger : public Component {
 public:
  // True holds him, false lets him go.
  bool blockMovement = false;

  // Only copies blockMovement, and leaving the trigger undoes nothing: whoever was held stays so
  // until a trigger with false, or other code, lets him go. The head is looked for first, and the
  // hero only if there is none.
  void TriggerEnter(Collider& other) override {
    if (other.object().tag() != "Player") return;
    if (Ref<JustHead> head = other.object().Get<JustHead>()) head->blockMovement = blockMovement;
    else if (Ref<Hero> hero = other.object().Get<Hero>()) hero->blockMovent = blockMovement;
  }

 private:
  BOOST_DESCRIBE_CLASS(ControllTrigger, (Component), (blockMovement), (), ())
};

COMPONENTS(TriggerAnimation, TriggerAnimation_WithTrigger, TriggerAnimationEvents,
           TriggerOnHeroDied, SimpleActivation, CloseGateTriggerScript, DeathTriggerDeactivation,
           ColliderDeactivator, EnableColliderWithTrigger, SetActiveFromAnimation, ControllTrigger);

}  // namespace
