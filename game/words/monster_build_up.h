// Stands on the figure that a word grows into before the monster itself is there.
#pragma once
#include <vector>

#include "engine/object/object.h"

class MonsterBuildUp : public Component {
 public:
  std::vector<Ref<Transform>> buildUpLetters;  // where the letters of the word glide to

 private:
  BOOST_DESCRIBE_CLASS(MonsterBuildUp, (Component), (buildUpLetters), (), ())
};
