#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "game/play/hero.h"
#include "game/play/world.h"

namespace {

// Shows a mark while the hero holds on to something. When no finger is on the button that does it
// for the player, the mark stirs so that he doesn't forget.
class ActionMark : public Component {
 public:
  Ref<Animator> mark;

  void Frame() override {
    const Hero* hero = World::myHeroController.get();
    mark->object().SetActive(hero && hero->HoldsOn());
    mark->SetBool("alone", !IsTouched());
  }

 private:
  bool IsTouched() const {
    return std::any_of(Input::touches().begin(), Input::touches().end(),
                       [this](const Touch& touch) {
                         Object* below = touch.over() ? nullptr : Canvas::ElementAt(touch.position);
                         return below && below->parent() == &object();
                       });
  }

  BOOST_DESCRIBE_CLASS(ActionMark, (Component), (mark), (), ())
};

COMPONENTS(ActionMark);

}  // namespace
