/*
 * Passes on to one machine that something has come in, in a way picked by triggerObjectType.
 * TriggerEnter() is the one way in, and triggerActive can shut it for good: after a feeding, or
 * once the stamped letter has been let go. Until then a further entry acts again. The two kinds
 * that deal with a letter need a PressMachine on triggerObject, as they ask it for what it has
 * stamped.
 */
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/foundation/instantiation.h"
#include "game/machines/press_machine.h"
#include "game/words/letter.h"
#include "game/words/letter_links.h"

namespace {

constexpr float kDoorCloses = 0.9f;  // seconds until its dust rises

// Tells one machine something whenever anybody comes in: a press to close its doors, or a feeding
// machine that it was fed.
class DirectActivationTrigger : public Component {
 public:
  enum Kind { press_machine, top_door, feed_machine, allow_lift };
  BOOST_DESCRIBE_NESTED_ENUM(Kind, press_machine, top_door, feed_machine, allow_lift)

  Kind triggerObjectType = press_machine;
  Ref<Object> triggerObject;
  std::string message;  // a method of the machine
  Ref<Transform> doorParticlesPosition;

  void TriggerEnter(Collider& other) override {
    if (!triggerActive) return;
    switch (triggerObjectType) {
      case press_machine:
        triggerObject->Send(message);
        // The flag is set in the same step that tests it, so the dust is ordered once however
        // often somebody comes in; without a position the flag is left alone.
        if (doorParticlesPosition && !std::exchange(particlesInstantiated, true))
          CallIn(kDoorCloses, &DirectActivationTrigger::InstantiateDoorParticles);
        return;
      case top_door:
        // Comes before the message, so that the machine's method already finds
        // theLetterIsOutOfPress set if this was the letter.
        TakeLetter(other);
        triggerObject->Send(message);
        return MyPressMachine().ChangeLettersLayerOrder();
      case feed_machine:
        triggerObject->Send(message);
        triggerActive = false;
        return;
      case allow_lift: return TakeLetter(other);
    }
  }

  void Check(Proof& proof) override {
    // allow_lift sends nothing, so it needs no message.
    if (triggerObjectType != allow_lift) proof.ExpectAnswer(triggerObject, message, "message");
  }

 private:
  PressMachine& MyPressMachine() const { return *triggerObject->Get<PressMachine>(); }

  // The letter that the press has made may be lifted once it is out.
  void TakeLetter(const Collider& other) {
    PressMachine& machine = MyPressMachine();
    Ref<LetterChilds> letter = machine.Stamped();
    Ref<Transform> trigger = letter ? letter->triggerLetter : nullptr;
    // Somebody other than the stamped letter leaves the trigger armed, and so does a press with no
    // letter yet.
    if (!trigger || trigger != Ref<Transform>(other.transform())) return;
    if (triggerObjectType == top_door) machine.theLetterIsOutOfPress = true;
    trigger->object().Get<Letter>()->keptDown.LetGo(machine);
    triggerActive = false;
  }

  void InstantiateDoorParticles() {
    myClasses::ParticleManager::InstatiatePGParticles({"press_machine_door_particles"},
                                                      {doorParticlesPosition->position()},
                                                      "Foreground_Assets", 0);
  }

  bool triggerActive = true;
  bool particlesInstantiated = false;

  BOOST_DESCRIBE_CLASS(DirectActivationTrigger, (Component),
                       (triggerObjectType, triggerObject, message, doorParticlesPosition), (), ())
};

COMPONENTS(DirectActivationTrigger);

}  // namespace
