// A band of changing width and colour along a row of points: what lines and trails are made of.
#pragma once
#include <vector>

#include "engine/graphics/batch.h"

struct RibbonPoint {
  vec3 position;
  float width;
  Color color;
};

// The sprite's height runs along the band, so many times (0: as often as its shape asks for).
void DrawRibbon(Batch& batch, const std::vector<RibbonPoint>& points, const Sprite* sprite,
                float tiles);
// What the points and the widths about them cover.
Bounds BoundsOf(const std::vector<vec3>& points, float width);
