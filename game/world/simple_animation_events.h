// What the clips of a thing in the level can make happen: a monster's build-up makes the monster.
#pragma once
#include "engine/object/component.h"

class SimpleAnimationEvents : public Component {
 public:
  bool doNotReplaceInstantiationAsset = false;  // the segment won't make it again after a death
  bool mirrowedInstantiation = false;           // what it makes looks to the left

 private:
  BOOST_DESCRIBE_CLASS(SimpleAnimationEvents, (Component),
                       (doNotReplaceInstantiationAsset, mirrowedInstantiation), (), ())
};
