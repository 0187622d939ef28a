// The part of a doom that stones can hit: its reach is longer than its body.
#include "engine/resources/proof.h"
#include "game/monsters/doom_monster.h"

namespace {

class DoomMonsterTrigger : public Component {
 public:
  void Start() override { doomMonster = object().GetAbove<DoomMonster>(); }
  void Check(Proof& proof) override {
    proof.Expect(bool(object().GetAbove<DoomMonster>()), "doomMonster", "a doom above it");
  }
  void TriggerEnter(Collider& other) override {
    if (doomMonster && other.object().tag() == "stone_death")
      doomMonster->SmashMonster(&other.transform());
  }

 private:
  Ref<DoomMonster> doomMonster;

  BOOST_DESCRIBE_CLASS(DoomMonsterTrigger, (Component), (), (), ())
};

COMPONENTS(DoomMonsterTrigger);

}  // namespace
