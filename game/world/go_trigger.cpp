// G, and the O that comes to rest against it is the hero's head.
#include "engine/physics/collider.h"
#include "game/hero/just_head.h"
#include "game/play/menu.h"
#include "game/world/trigger.h"

namespace {

class GoTrigger : public Trigger {
 public:
  void TriggerEnter(Collider& other) override {
    Ref<JustHead> head = other.object().Get<JustHead>();
    if (!head) return;
    // Stands before the check of triggerActive: the light comes on whenever a head enters, but
    // what follows happens once, as the first pass clears the flag.
    Light(true);
    if (!triggerActive) return;
    triggerActive = false;
    head->Shine();
    Menu::playingMusic = true;
    Run(ActivateHeadControl(head));
  }
  void TriggerExit(Collider&) override { Light(false); }

 private:
  static constexpr float kWakes = 2.1f;  // seconds

  void Light(bool on) {
    if (animator) animator->SetBool("activate", on);
  }
  // Holds nothing of the trigger, only its own reference to the head, which is tested again
  // because the head may be gone after 2.1 seconds.
  static Routine ActivateHeadControl(Ref<JustHead> head) {
    co_await Seconds(kWakes);
    if (head) head->PlayingIntro(false);
  }

  BOOST_DESCRIBE_CLASS(GoTrigger, (Trigger), (), (), ())
};

COMPONENTS(GoTrigger);
const Register<TriggerKind> kind{{"go", {.begin = Bring<GoTrigger>}}};

}  // namespace
