// A band of changing width and colour along a row of points: what lines and trails are made of.
#pragma once
#include <vector>

#include "engine/graphics/batch.h"

struct RibbonPoint {
  vec3 position;
  float width;
  Color color;
};

// The sprite's height runs along the band, so many times (0: as often as its shape asks for). Then
// a band that has lost its beginning, as trails do, keeps its picture where it lay: it went on
// before the first point for so many units.
void DrawRibbon(Batch& batch, const std::vector<RibbonPoint>& points, const Sprite* sprite,
                float tiles, float before_first = 0);
// What the points and the widths about them cover.
Bounds BoundsOf(const std::vector<vec3>& points, float width);
