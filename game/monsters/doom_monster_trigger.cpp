// The part of a doom that stones can hit: its reach is longer than its body.
#include "game/foundation/part_of.h"
#include "game/monsters/doom_monster.h"

namespace {

class DoomMonsterTrigger : public PartOf<DoomMonster> {
 public:
  void TriggerEnter(Collider& other) override {
    if (other.object().tag() == "stone_death") whole().SmashMonster(&other.transform());
  }

 private:
  BOOST_DESCRIBE_CLASS(DoomMonsterTrigger, (Component), (), (), ())
};

COMPONENTS(DoomMonsterTrigger);

}  // namespace
