// Stands on what a segment spawned and tells what becomes of it when the hero dies.
#pragma once
#include "engine/object/component.h"

class InstantiationValuesManager : public Component {
 public:
  bool resetOnDeath = false;    // it is made anew then
  int instantiationIndex = -1;  // its place in the segment's table; -1: it came from elsewhere

 private:
  BOOST_DESCRIBE_CLASS(InstantiationValuesManager, (Component), (resetOnDeath, instantiationIndex),
                       (), ())
};
