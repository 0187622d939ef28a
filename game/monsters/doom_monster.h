// The doom: large, slow, and deadly where it comes down.
#pragma once
#include "engine/object/component.h"

class DoomMonster : public Component {
 public:
  bool doomIsFalling = false;
  bool makeKinematicWhenGrounded = false;

 private:
  BOOST_DESCRIBE_CLASS(DoomMonster, (Component), (), (), ())
};
