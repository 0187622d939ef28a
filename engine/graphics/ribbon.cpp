/*
 * Builds a mesh along a row of points and hands it to the batch in one call. A first pass measures
 * length and greatest width, which settle how the picture repeats; a second lays a row of corners
 * across the band at each point and joins it to the row before. The buffers are kept between calls
 * to save allocations, so only one thread at a time may draw ribbons.
 */
#include "engine/graphics/ribbon.h"

namespace {

constexpr float kSharpestCorner = 0.4f;  // beyond it corners are cut off instead of drawn out

vec2 Direction(const vec3& from, const vec3& to) {
  vec2 way = vec2(to) - vec2(from);
  float length = glm::length(way);
  // Points that coincide have no direction; the zero tells the caller to use a neighbour's.
  return length > 1e-6f ? way / length : vec2(0);
}

}  // namespace

void DrawRibbon(Batch& batch, const std::vector<RibbonPoint>& points, const Sprite* sprite,
                float tiles, float before_first) {
  static std::vector<Batch::Corner> corners;
  static std::vector<int> indices;
  corners.clear();
  indices.clear();
  int count = static_cast<int>(points.size());
  float length = 0, widest = 0;
  for (int i = 0; i < count; ++i) {
    if (i > 0) length += glm::distance(vec2(points[i - 1].position), vec2(points[i].position));
    widest = std::max(widest, points[i].width);
  }
  // Fewer than two points end here too, as their length is 0, and so nothing below divides by it.
  if (length == 0 || widest == 0) return;
  float per_unit = tiles / length, first = 0;
  if (tiles == 0 && sprite) {
    // A sprite 2 wide and 4 high on a band 1 wide gives 0.5: it repeats every 2 units and keeps
    // its shape.
    per_unit = sprite->size().x / (sprite->size().y * widest);
    first = before_first * per_unit;
    // Whole repeats change nothing, so 7.25 becomes 0.25 and the numbers stay small.
    first -= std::floor(first);
  }

  // A plain band fades out over its outermost pixel; a picture has edges of its own.
  float pixel = 1 / batch.sharpness(), soft = sprite ? 0 : pixel / 2, passed = 0;
  // A plain band has two transparent outer corners and two coloured inner ones, half a pixel to
  // either side of its edge.
  int across = sprite ? 2 : 4;
  vec2 before(0);
  for (int i = 0; i < count; ++i) {
    const RibbonPoint& point = points[i];
    vec2 after = i + 1 < count ? Direction(point.position, points[i + 1].position) : vec2(0);
    // The first point borrows the direction after it, the last one that before it.
    if (before == vec2(0)) before = after;
    if (after == vec2(0)) after = before;
    vec2 middle = before + after;
    // It is the cosine of half the bend. At a right angle it is 0.71, and dividing by it makes the
    // side 1.41 times as long, which keeps the band's width; the limit allows 2.5 times. A band
    // that turns straight back gives 0 and takes the direction after the point.
    float turn = glm::length(middle) / 2;  // 1 when the band runs straight on
    middle = turn > 1e-3f ? middle / (2 * turn) : after;
    vec2 side = vec2(-middle.y, middle.x) / std::max(turn, kSharpestCorner);
    if (i > 0) passed += glm::distance(vec2(points[i - 1].position), vec2(point.position));

    // What is thinner than a pixel would break up: it is drawn a pixel wide and paler.
    float width = std::max(point.width, pixel);
    for (int k = 0; k < across; ++k) {
      bool left = k < across / 2, outer = k == 0 || k == across - 1;
      float reach = width / 2 + (outer ? soft : -soft);
      Color color = point.color;
      color.a *= outer && soft > 0 ? 0 : point.width / width;
      corners.push_back({point.position + vec3(side * (left ? reach : -reach), 0),
                         {left ? 0 : 1, first + passed * per_unit},
                         color});
      if (i == 0 || k == 0) continue;
      // The same corner in the row before; with its left neighbours it forms two triangles.
      int here = static_cast<int>(corners.size()) - 1, there = here - across;
      for (int corner : {there - 1, there, here, there - 1, here, here - 1})
        indices.push_back(corner);
    }
    before = after;
  }
  batch.Triangles(sprite, corners.data(), static_cast<int>(corners.size()), indices.data(),
                  static_cast<int>(indices.size()));
}

Bounds BoundsOf(const std::vector<vec3>& points, float width) {
  if (points.empty()) return {};
  Bounds bounds{points[0], points[0]};
  for (const vec3& point : points) bounds.Include(point);
  return {bounds.min - width, bounds.max + width};
}
