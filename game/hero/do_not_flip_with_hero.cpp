#include "game/hero/hero_controller.h"

namespace {

// Keeps a letter readable while the hero, who is mirrored, faces left.
class DoNotFlipWithHero : public Component {
 public:
  void Late() override {
    Ref<HeroController> hero = object().GetAbove<HeroController>();
    if (!hero) hero = HeroController::Instance();
    vec3 scale(hero && !hero->facingRight ? -1 : 1, 1, 1);
    if (transform().local_scale() != scale) transform().SetLocalScale(scale);
  }

 private:
  BOOST_DESCRIBE_CLASS(DoNotFlipWithHero, (Component), (), (), ())
};

COMPONENTS(DoNotFlipWithHero);

}  // namespace
