// Makes things happen in a level when certain objects or words come in.
#pragma once
#include <vector>

#include "engine/object/object.h"

class Letter;

class Trigger : public Component {
 public:
  std::vector<Ref<Object>> triggerObjects;
  std::vector<Ref<Letter>> wordCraftLetters;

 private:
  BOOST_DESCRIBE_CLASS(Trigger, (Component), (triggerObjects, wordCraftLetters), (), ())
};
