#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "game/hero/hero_controller.h"

namespace {

// On the glass over the hate and the fear: its animator is told as "gone" how many of the two a Lie
// has swallowed.
class GlassDome : public Component {
 public:
  void Frame() override {
    object().Get<Animator>()->SetInt("gone", HeroController::hateAndFearKillCount);
  }
  void Check(Proof& proof) override {
    proof.ExpectParameter(object().Get<Animator>(), "gone", "Animator");
  }

 private:
  BOOST_DESCRIBE_CLASS(GlassDome, (Component), (), (), ())
};

COMPONENTS(GlassDome);

}  // namespace
