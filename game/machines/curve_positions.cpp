/*
 * Turns local points into world ones at each call, so they follow its transform.
 */
#include "game/machines/curve_positions.h"

#include "engine/object/transform.h"

COMPONENTS(CurvePositions);

std::vector<vec2> CurvePositions::InWorld() const {
  std::vector<vec2> points;
  for (vec2 point : curvePositions) points.push_back(transform().ToWorld(vec3(point, 0)));
  return points;
}
