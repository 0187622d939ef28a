// A rope that hangs in a level: a chain of joints, drawn as one line.
#pragma once
#include "engine/object/component.h"

class Rope : public Component {
 public:
  Routine ShrinkRope();  // nobody can hold on to it any more, and it thins away
  void SpikesDeath();    // it falls

 private:
  BOOST_DESCRIBE_CLASS(Rope, (Component), (), (), ())
};
