// A place with a view. Whoever stands there for a while sits down on its edge, and lets his H
// dangle:
//
//   {"name": "board", "Seat": {"width": 6}}    its object lies at the height of his feet
#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"

namespace {

class Seat : public Component {
 public:
  float width = 6;

  void Frame() override {
    Ref<Hero> hero = World::myHeroController;
    if (!hero) return;
    Animator& he = *hero->animator;
    rested_for_ = IsOn(*hero) && IsStill(he) ? rested_for_ + Time::delta() : 0;
    bool sits = rested_for_ > kTires;
    if (sits != std::exchange(sits_, sits)) he.SetBool("rests", sits);
  }

  void Disabled() override {
    Ref<Hero> hero = World::myHeroController;
    if (std::exchange(sits_, false) && hero) hero->animator->SetBool("rests", false);
  }

 private:
  static constexpr float kTires = 1.6f;  // seconds
  static constexpr float kNear = 0.5f;   // units between his feet and the board

  bool IsOn(const Hero& hero) const {
    vec2 away = vec2(hero.transform().position() - transform().position());
    return std::abs(away.x) < width / 2 && std::abs(away.y) < kNear;
  }
  static bool IsStill(const Animator& he) {
    return he.GetBool("heroIsGrounded") && he.GetFloat("walkRawInput") < 0.1f &&
           he.GetFloat("WalkRunIndex") < 0.02f && !he.GetBool("pushBegin") && !he.GetBool("lift");
  }

  float rested_for_ = 0;  // seconds
  bool sits_ = false;

  BOOST_DESCRIBE_CLASS(Seat, (Component), (width), (), ())
};

COMPONENTS(Seat);

}  // namespace
