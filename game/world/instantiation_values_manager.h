// Stands on a letter and tells what becomes of it when the hero dies.
#pragma once
#include "engine/object/component.h"

class InstantiationValuesManager : public Component {
 public:
  bool resetOnDeath = false;  // it is made anew then

 private:
  BOOST_DESCRIBE_CLASS(InstantiationValuesManager, (Component), (resetOnDeath), (), ())
};
