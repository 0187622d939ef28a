// Belongs on a camera: the thing that the mouse or the first finger presses there hangs on to it, a
// little above, until it is let go.
#pragma once
#include "engine/object/object.h"

class TouchDrag : public Component {
 public:
  void Frame() override;

 private:
  Ref<Transform> thing_;
  bool pressed_ = false;

  BOOST_DESCRIBE_CLASS(TouchDrag, (Component), (), (), ())
};
