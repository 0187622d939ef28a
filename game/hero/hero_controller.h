// The hero of a chapter. There is one at a time; every death brings a new one.
#pragma once
#include "engine/object/object.h"

class HeroController : public Component {
 public:
  bool climbLadder = false;
  Ref<Transform> cliffHanger;  // the edge that he hangs at

  static inline bool heroIsUsingDisplay = false;  // of a letter dispenser
  static inline bool m_TouchButtonDown = false;   // a finger is on the dispenser's touch area

 private:
  BOOST_DESCRIBE_CLASS(HeroController, (Component), (), (), ())
};
