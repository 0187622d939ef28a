// END, and with a B it bends, and the letter with it.
#include "engine/physics/collider.h"
#include "game/words/letter_behaviour.h"
#include "game/world/gap.h"

namespace {

class BendTrigger : public Gap {
 public:
  Ref<Object> bentLetter;  // is seen in its place then; none: it stays as it is

  void TriggerEnter(Collider& other) override {
    Ref<LetterBehaviour> letter = LetterIn(other);
    if (!triggerActive || !letter) return;
    if (IsMissing(*letter)) Run(Bend(letter));
    else if (letter->thisRigisbody2D) letter->thisRigisbody2D->fixedAngle = false;
  }

 private:
  static constexpr float kBends = 1.8f;  // seconds

  Routine Bend(Ref<LetterBehaviour> letter) {
    triggerActive = false;
    TakeIn(letter, kHurried);
    letter->taken = true;  // nobody lifts it out any more
    co_await Seconds(kBends);
    animator->SetBool("activate", true);
    if (!bentLetter) co_return;
    bentLetter->SetActive(true);
    if (letter) letter->letterSprite->SetActive(false);
  }

  BOOST_DESCRIBE_CLASS(BendTrigger, (Gap), (bentLetter), (), ())
};

COMPONENTS(BendTrigger);
const Register<TriggerKind> kind{{"bend", {.begin = Bring<BendTrigger>}}};

}  // namespace
