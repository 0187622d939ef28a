/*
 * Remembers that the hero died and sets a trigger on its own animator once he respawns.
 */
#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "game/play/hero.h"

namespace {

// Tells its animator that the hero is back, once for each death.
class TriggerOnHeroDied : public Component {
 public:
  std::string mTriggerName;

  void Frame() override {
    if (Hero::heroDied) mHeroDied = true;
    else if (mHeroDied && Hero::respawn) {
      // Cleared at once, so later frames in which `respawn` still holds do nothing until
      // `heroDied` has been seen again.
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

COMPONENTS(TriggerOnHeroDied);

}  // namespace
