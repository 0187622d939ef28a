// What is made of paper burns wherever there is fire: the animator above it is told "burns".
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"

namespace {

class Paper : public Component {
 public:
  void TriggerEnter(Collider& other) override { Touch(other, 1); }
  void TriggerExit(Collider& other) override { Touch(other, -1); }

  void Disabled() override { Tell(fires_ = 0); }

  void Check(Proof& proof) override {
    proof.ExpectParameter(object().GetAbove<Animator>(), "burns", "an animator above it");
  }

 private:
  void Touch(const Collider& other, int more) {
    const std::string& tag = other.object().tag();
    if (tag != "fire_death" && tag != "firerun") return;
    Tell(fires_ += more);
  }
  void Tell(bool burns) {
    if (Ref<Animator> owner = object().GetAbove<Animator>()) owner->SetBool("burns", burns);
  }

  int fires_ = 0;  // that it touches

  BOOST_DESCRIBE_CLASS(Paper, (Component), (), (), ())
};

COMPONENTS(Paper);

}  // namespace
