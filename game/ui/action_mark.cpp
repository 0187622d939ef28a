#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "game/input/my_input.h"

namespace {

// Shows a mark while the player holds the action, and while the touch button does it for him: then
// no finger is on it, and the mark stirs so that he doesn't forget.
class ActionMark : public Component {
 public:
  Ref<Animator> mark;

  void Frame() override {
    mark->object().SetActive(MyInput::ActionKeyPressed());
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
