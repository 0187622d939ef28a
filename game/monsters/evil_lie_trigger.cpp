// Lies between the teeth of an evil trap. The first Lie that backs into them sets the trap off and
// disarms it, for it swallows what the trap says, but for its first letter.
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/foundation/part_of.h"
#include "game/hints/hint_system.h"
#include "game/machines/strap.h"
#include "game/monsters/lie.h"

namespace {

constexpr float kHolds = 0.9f;          // seconds that the teeth hold it
constexpr float kOpensItsMouth = 0.3f;  // seconds
constexpr float kFallsApart = 3.2f;     // seconds: until what it says lies there

}  // namespace

class EvilLieTrigger : public PartOf<Strap> {
 public:
  std::vector<Ref<Transform>> letters;  // that say "evil"
  Ref<Transform> jaws;                  // crumple without it
  Ref<Collider> bars;                   // his way, while they are shut; goes down with them
  Ref<Object> remains;                  // its first letter, in which the Lie makes itself at home

  void TriggerEnter(Collider& other) override {
    Ref<Lie> lie = other.object().Get<Lie>();
    if (!triggerActive || other.object().tag() != "lie_monster" || !lie || lie->lieDetected) return;
    triggerActive = false;
    Strap& strap = whole();
    strap.Run(strap.ActivateIdle(0, true));
    strap.ActivateTrap(true);
    strap.lieTriggered = true;
    strap.HeroDied();
    SwitchEvilToDocile(strap.object());
    if (bars) bars->SetEnabled(true);
    strap.Run(ActivateTruth(&strap, lie));
  }

  void Check(Proof& proof) override {
    PartOf::Check(proof);
    proof.Expect(letters.size() == 4 && jaws, "letters", "four pictures that say \"evil\"");
  }

 private:
  static void SwitchEvilToDocile(const Object& trap) {
    for (const Ref<Collider>& part : trap.GetAllBelow<Collider>(Include::Everything)) {
      part->SetEnabled(false);
      part->object().SetTag("Untagged");
    }
  }

  Routine ActivateTruth(Ref<Strap> strap, Ref<Lie> lie) {
    HintSystem::Solved(*this);
    lie->lieDetected = true;
    co_await Seconds(kHolds);
    strap->object().Get<Animator>()->SetEnabled(false);
    if (lie) lie->GoToInkularity();
    co_await Seconds(kOpensItsMouth);
    if (lie) lie->Swallow(letters, "evil");
    vec3 whole = jaws->local_scale();
    for (float left = kFallsApart; left > 0; left -= Time::delta()) {
      jaws->SetLocalScale(vec3(whole.x, whole.y * left / kFallsApart, 1));
      co_await NextFrame();
    }
    jaws->object().SetActive(false);
    if (remains) remains->SetActive(true);
  }

  bool triggerActive = true;

  BOOST_DESCRIBE_CLASS(EvilLieTrigger, (Component), (letters, jaws, bars, remains), (), ())
};
COMPONENTS(EvilLieTrigger);
