// Words that make the hero react when they are spelled beside him, or give him another shape.
#pragma once
#include <map>

#include "engine/object/object.h"

class HeroEasterEggs : public Component {
 public:
  // The reactions have the places of their words in the list, as have the shapes.
  enum HeroReactions { NOPE = 0, SLIT = 6 };

  int heroTransformsIndex = -1;      // his shape; -1: his own
  std::map<int, vec2> wordPosition;  // by shape, where its word stands; kept up to date

  void PlayReaction(int reactionIndex);
  void TransformHero(int transformIndex);

 private:
  BOOST_DESCRIBE_CLASS(HeroEasterEggs, (Component), (), (), ())
};
