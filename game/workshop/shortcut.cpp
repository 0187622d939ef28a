#include "engine/input/input.h"
#include "engine/ui/binding.h"

namespace {

// Calls something when a key goes down.
class Shortcut : public Component {
 public:
  Key key = Key::None;
  Binding call;

  void Frame() override {
    if (Input::Pressed(key)) call.Call();
  }

 private:
  BOOST_DESCRIBE_CLASS(Shortcut, (Component), (key, call), (), ())
};

COMPONENTS(Shortcut);

}  // namespace
