// The board of a letter dispenser, on which the hero chooses letters.
#pragma once
#include "engine/object/component.h"

class Display : public Component {
 public:
  bool displayOn = false;  // somebody stands before it

 private:
  BOOST_DESCRIBE_CLASS(Display, (Component), (), (), ())
};
