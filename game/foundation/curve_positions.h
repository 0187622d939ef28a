// The points of a path along which something flies.
#pragma once
#include <vector>

#include "engine/object/component.h"

class CurvePositions : public Component {
 public:
  std::vector<vec2> curvePositions;

 private:
  BOOST_DESCRIBE_CLASS(CurvePositions, (Component), (curvePositions), (), ())
};
