// A board that creaks under the hero. A hate that can't reach him comes to it, and waits there:
//
//   {"layer": "zone", "BoxCollider": {"trigger": true}, "Creaks": {"heardBy": "hate"}}
//
// Where he only stands beside it, "lasts": false, it noses at it until he has gone on.
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/monsters/hate_monster.h"
#include "game/world/thing.h"

namespace {

class Creaks : public Component {
 public:
  ThingRef heardBy;  // nobody, once that is crushed
  bool lasts = true;

  void TriggerEnter(Collider& other) override {
    if (lasts) Creak(other);
  }
  // It may come into the world only after him.
  void TriggerStay(Collider& other) override {
    if (!lasts) Creak(other);
  }
  void TriggerExit(Collider& other) override {
    if (lasts || other.object().tag() != "Player") return;
    if (Ref<HateMonster> hate = heardBy.In<HateMonster>(*this)) hate->LoseInterest();
  }
  void Check(Proof& proof) override {
    proof.Expect(bool(heardBy.In(*this)), "heardBy", "the name of a thing of its segment");
  }

 private:
  void Creak(const Collider& other) const {
    if (other.object().tag() != "Player") return;
    if (Ref<HateMonster> hate = heardBy.In<HateMonster>(*this))
      hate->Hear(object().Get<Collider>()->bounds().center(), lasts);
  }

  BOOST_DESCRIBE_CLASS(Creaks, (Component), (heardBy, lasts), (), ())
};

COMPONENTS(Creaks);

}  // namespace
