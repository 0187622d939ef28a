// A place on something that waits for him. Its animator knows whether he is there:
//
//   {"name": "board", "layer": "zone", "BoxCollider": {"trigger": true}, "Aboard": {"vehicle":
//   "lift"}}
//
// A trap waits for another thing of its segment: {"vehicle": "cage", "guest": "doom"}
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/play/world.h"
#include "game/world/thing.h"

class Aboard : public Component {
 public:
  Ref<Animator> vehicle;
  std::string parameter = "aboard";
  ThingRef guest;  // none: he

  // Asked for in each step: he is there with his feet, not as soon as an arm reaches in.
  void Step() override {
    Ref<Object> who = guest ? guest.In(*this) : Ref<Object>(World::hero);
    bool here = who && object().Get<Collider>()->Contains(who->transform().position());
    if (here != vehicle->GetBool(parameter)) vehicle->SetBool(parameter, here);
  }
  void Check(Proof& proof) override {
    proof.Expect(bool(object().Get<Collider>()), "vehicle", "a Collider beside it");
    proof.ExpectParameter(vehicle, parameter, "vehicle");
  }

 private:
  BOOST_DESCRIBE_CLASS(Aboard, (Component), (vehicle, parameter, guest), (), ())
};
COMPONENTS(Aboard);
