// What the fear's clips make happen.
#include "game/foundation/part_of.h"
#include "game/monsters/fear.h"
#include "game/monsters/fear_tail.h"

namespace {

// Stands beside its animator.
class FearEvents : public PartOf<Fear> {
 public:
  // Changes nothing if prepareAttackTimeout has already led to ATTACK, since GoTo ignores the
  // state it is in.
  void StingAttack() { whole().fearTail->StartAttack(); }
  void RepellEnds() { whole().FinishRepell(); }
  // The tail's next step takes the zeroed rest below 0, so RETURN_TO_IDLE passes to IDLE, unless
  // deathZone or golden light comes first.
  void TransitionFromRETURN_TO_IDLEToIDLE() { whole().fearTail->StopTimeoutCounter(); }

 private:
  BOOST_DESCRIBE_CLASS(FearEvents, (Component),
                       (StingAttack, RepellEnds, TransitionFromRETURN_TO_IDLEToIDLE), (), ())
};

COMPONENTS(FearEvents);

}  // namespace
