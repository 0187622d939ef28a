// The points of a path along which something flies, as seen from this place.
#pragma once
#include <vector>

#include "engine/object/component.h"

class CurvePositions : public Component {
 public:
  std::vector<vec2> curvePositions;

  std::vector<vec2> InWorld() const;

 private:
  BOOST_DESCRIBE_CLASS(CurvePositions, (Component), (curvePositions), (), ())
};
