// What the fear's clips make happen.
#include "engine/resources/proof.h"
#include "game/monsters/fear.h"
#include "game/monsters/fear_tail.h"

namespace {

// Stands beside its animator.
class FearEvents : public Component {
 public:
  void Create() override { fear_ = object().GetAbove<Fear>(); }
  void Check(Proof& proof) override {
    proof.Expect(bool(object().GetAbove<Fear>()), "enabled", "a Fear here or above");
  }

  void StingAttack() { fear_->fearTail->StartAttack(); }
  void TransitionFromRETURN_TO_IDLEToIDLE() { fear_->fearTail->StopTimeoutCounter(); }
  void UnblockNewAttack() {}  // its tail knows by itself when it has rested
  void RepellEnds() { fear_->FinishRepell(); }

 private:
  Ref<Fear> fear_;

  BOOST_DESCRIBE_CLASS(FearEvents, (Component),
                       (StingAttack, TransitionFromRETURN_TO_IDLEToIDLE, UnblockNewAttack,
                        RepellEnds),
                       (), ())
};

COMPONENTS(FearEvents);

}  // namespace
