// The board of a letter dispenser, on which the hero chooses letters.
#pragma once
#include "engine/object/component.h"

class Display : public Component {
 public:
  bool displayOn = false;  // somebody stands before it

  Routine CancelDisplayUse(bool cancle);  // at the end of the frame; true: all is as it was before

 private:
  BOOST_DESCRIBE_CLASS(Display, (Component), (), (), ())
};
