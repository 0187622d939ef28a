#include "engine/object/object.h"
#include "game/input/my_input.h"

namespace {

// Shows a mark while the player holds the action, and while the touch button does it for him.
class ActionMark : public Component {
 public:
  Ref<Object> mark;

  void Frame() override { mark->SetActive(MyInput::ActionKeyPressed()); }

 private:
  BOOST_DESCRIBE_CLASS(ActionMark, (Component), (mark), (), ())
};

COMPONENTS(ActionMark);

}  // namespace
