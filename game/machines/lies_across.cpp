// A blade that has fallen lies across the road until a lever raises it. Who is behind it gets back
// without one, or his letter would be out of his reach for ever.
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/world/thing.h"

namespace {

constexpr float kBehind = 0.5f;  // of its middle: as far as that nobody gets from the front

class LiesAcross : public Component {
 public:
  ThingRef blade;

  void Frame() override {
    Ref<Animator> clips = Blade();
    Ref<Hero> hero = World::myHeroController;
    if (!clips || !hero) return;
    bool before = hero->transform().position().x < transform().position().x - kBehind;
    object().Get<Collider>()->SetEnabled(before && !clips->GetBool("activate"));
  }

  void Check(Proof& proof) override {
    if (proof.Expect(bool(Blade()), "blade", "the name of a blade of its segment"))
      proof.ExpectParameter(Blade(), "activate", "blade");
    proof.Expect(bool(object().Get<Collider>()), "blade", "a Collider beside it");
  }

 private:
  Ref<Animator> Blade() const {
    Ref<Object> there = blade.In(*this);
    return there ? there->GetBelow<Animator>(Include::Everything) : nullptr;
  }

  BOOST_DESCRIBE_CLASS(LiesAcross, (Component), (blade), (), ())
};

COMPONENTS(LiesAcross);

}  // namespace
