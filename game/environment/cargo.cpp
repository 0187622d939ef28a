// A place on something that needs to know whether he has brought a certain letter along, on its
// deck or in his hands:
//
//   {"BoxCollider": {"trigger": true}, "Cargo": {"vehicle": "boat", "letter": "s"}}
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"

namespace {

class Cargo : public Component {
 public:
  Ref<Animator> vehicle;
  std::string letter, parameter = "cargo";

  void TriggerEnter(Collider& other) override {
    Ref<LetterBehaviour> one = other.object().Get<LetterBehaviour>();
    if (one && one->letterScript && one->letterScript->thisLetter == letter) brought_ = one;
  }
  // It may leave over his head, or dissolve.
  void Step() override {
    bool here = brought_ && object().Get<Collider>()->Contains(brought_->transform().position());
    if (here != vehicle->GetBool(parameter)) vehicle->SetBool(parameter, here);
  }
  void Check(Proof& proof) override {
    proof.Expect(bool(object().Get<Collider>()), "vehicle", "a Collider beside it");
    proof.Expect(letter.size() == 1, "letter", "one letter");
    proof.ExpectParameter(vehicle, parameter, "vehicle");
  }

 private:
  Ref<LetterBehaviour> brought_;

  BOOST_DESCRIBE_CLASS(Cargo, (Component), (vehicle, letter, parameter), (), ())
};

COMPONENTS(Cargo);

}  // namespace
