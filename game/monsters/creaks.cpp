// A board that creaks under the hero. A hate that can't reach him comes to it, and waits there:
//
//   {"layer": "zone", "BoxCollider": {"trigger": true}, "Creaks": {"heardBy": "hate"}}
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/monsters/hate_monster.h"
#include "game/world/thing.h"

namespace {

class Creaks : public Component {
 public:
  ThingRef heardBy;  // nobody, once that is crushed

  void TriggerEnter(Collider& other) override {
    if (other.object().tag() != "Player") return;
    if (Ref<HateMonster> hate = heardBy.In<HateMonster>(*this))
      hate->Hear(object().Get<Collider>()->bounds().center());
  }
  void Check(Proof& proof) override {
    proof.Expect(bool(heardBy.In(*this)), "heardBy", "the name of a thing of its segment");
  }

 private:
  BOOST_DESCRIBE_CLASS(Creaks, (Component), (heardBy), (), ())
};

COMPONENTS(Creaks);

}  // namespace
