// Tells the scrambler where in a place of a level its new word begins, and to which side it goes.
#pragma once
#include "engine/physics/collider.h"

class WSPositionerConfigurator : public Component {
 public:
  enum PositioningDirections { LEFT, RIGHT };
  PositioningDirections positioningDirection = LEFT;
  bool useBoundingBox = false;  // only while the hero is within the collider beside this

  int direction() const { return positioningDirection == RIGHT ? 1 : -1; }
  static Ref<WSPositionerConfigurator> ThatApplies(vec2 hero);

 private:
  BOOST_DESCRIBE_NESTED_ENUM(PositioningDirections, LEFT, RIGHT)
  BOOST_DESCRIBE_CLASS(WSPositionerConfigurator, (Component),
                       (positioningDirection, useBoundingBox), (), ())
};
