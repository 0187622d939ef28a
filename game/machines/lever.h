// A lever that the hero grips like a letter, and pulls.
#pragma once
#include "engine/object/component.h"

class Lever : public Component {
 public:
  bool pullingAllowed = true, pullLever = false;

  bool IsPullingAllowed() const { return pullingAllowed; }
  void PullLeverIfPossible() { pullLever = pullLever || pullingAllowed; }

 private:
  BOOST_DESCRIBE_CLASS(Lever, (Component), (pullingAllowed), (), ())
};
