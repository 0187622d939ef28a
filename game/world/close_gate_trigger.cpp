/*
 * Sends an animator one trigger the first time a collider enters: makeOpen at once, or makeClose
 * after a wait, as mCondition says. Tell looks the machine up by its tag at that moment, and does
 * nothing if it or its animator isn't there.
 */
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"

namespace {

// Opens the splitting machine for whoever comes in, or closes it behind him.
class CloseGateTriggerScript : public Component {
 public:
  bool mCondition = false;  // open

  void TriggerEnter(Collider&) override {
    // The first entry uses it up in both cases, opening too, and leaving doesn't arm it again.
    if (std::exchange(mClosedForever, true)) return;
    if (mCondition) Tell("makeOpen");
    else Run(CloseSplit());
  }

 private:
  static constexpr float kClosesAfter = 1;

  static void Tell(const char* trigger) {
    Ref<Object> machine = FindTagged("Split_Machine");
    Ref<Animator> animator = machine ? machine->GetBelow<Animator>() : nullptr;
    if (animator) animator->SetTrigger(trigger);
  }
  static Routine CloseSplit() {
    co_await Seconds(kClosesAfter);
    Tell("makeClose");
  }
  bool mClosedForever = false;

  BOOST_DESCRIBE_CLASS(CloseGateTriggerScript, (Component), (mCondition), (), ())
};

COMPONENTS(CloseGateTriggerScript);

}  // namespace
