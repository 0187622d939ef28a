/*
 * Turns rectangles, sprites and text into quads and triangles for a batch. One brush, shared by
 * all calls, holds the batch, tint, pose and clips; Begin resets it and End takes the batch away,
 * after which painting calls return at once. Shapes end in Paint, which applies the tint, places
 * the box by the axes it is given and cuts it at the innermost clip. Clips are compared with the
 * placed shape, so they don't turn with the pose.
 */
#include "engine/graphics/painter.h"

#include <array>
#include <vector>

#include "engine/graphics/axes.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/screen.h"

namespace {

// Upright text stands on whole pixels, or its edges would blur. Letters smaller than this would
// then seem to drift apart, so they only keep their baseline.
constexpr int kSmallText = 18;

struct Brush {
  Batch* batch = nullptr;  // only while an interface draws
  float sharpness = 1;
  Color tint;
  Axes axes;
  std::vector<Bounds> clips;
};
Brush& brush() {
  static Brush* brush = new Brush;
  return *brush;
}

// What is left of a polygon on the inner side of an edge; pictures keep their place.
using Polygon = std::array<Batch::Corner, 8>;  // a quad gains at most one corner at each edge
// Walks round the polygon, keeping the corners on the inner side and adding one wherever a side
// crosses the edge. With side 1 what lies above the edge stays, with -1 what lies below. The
// colour is simply taken from one end, as Paint gives all corners the same. Returns the new number
// of corners, which may be 0.
int Cut(Polygon& polygon, int count, int axis, float edge, float side) {
  Polygon whole = polygon;
  int left = 0;
  for (int i = 0; i < count; ++i) {
    const Batch::Corner &a = whole[i], &b = whole[(i + 1) % count];
    float from = (a.position[axis] - edge) * side, to = (b.position[axis] - edge) * side;
    if (from >= 0) polygon[left++] = a;
    if ((from >= 0) == (to >= 0)) continue;
    // The ends lie on different sides, so this never divides by zero: 3 inside and 1 outside give
    // 3 / 4.
    float share = from / (from - to);
    polygon[left++] = {Lerp(a.position, b.position, share), Lerp(a.uv, b.uv, share), a.color};
  }
  return left;
}

void Paint(const Patch& patch, const Axes& axes, const Bounds& box, const Color& color) {
  Brush& b = brush();
  Color tinted = color * b.tint;
  vec2 center = axes.At(box.center()), half = box.size() * 0.5f;
  // Half the size of the upright box around a turned one, enough to tell cheaply whether it must
  // be cut at all.
  vec2 right = axes.x * half.x, up = axes.y * half.y, reach = abs(right) + abs(up);
  Bounds covered{center - reach, center + reach};
  const Bounds* clip = b.clips.empty() ? nullptr : &b.clips.back();
  if (clip && !clip->Overlaps(covered)) return;
  if (!clip || (clip->Contains(covered.min) && clip->Contains(covered.max)))
    return b.batch->Quad(patch, vec3(center, 0), right, up, tinted);

  Polygon corners{{{vec3(center - right - up, 0), {0, 0}, tinted},
                   {vec3(center + right - up, 0), {1, 0}, tinted},
                   {vec3(center + right + up, 0), {1, 1}, tinted},
                   {vec3(center - right + up, 0), {0, 1}, tinted}}};
  int count = 4;
  for (int axis : {0, 1}) {
    count = Cut(corners, count, axis, clip->min[axis], 1);
    count = Cut(corners, count, axis, clip->max[axis], -1);
  }
  // Triangles around corner 0: 5 corners need 3 of them, and the most, 8, need 6.
  static constexpr int fan[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6, 0, 6, 7};
  if (count > 2) b.batch->Triangles(patch, corners.data(), count, fan, 3 * (count - 2));
}

Bounds BoxOf(const Rect& rect) {
  return {{rect.x, rect.y}, {rect.x + rect.width, rect.y + rect.height}};
}

}  // namespace

void Painter::Fill(const Rect& rect, const Color& color) {
  if (brush().batch) Paint(brush().batch->Plain(), brush().axes, BoxOf(rect), color);
}

void Painter::Picture(const Loaded<Sprite>& sprite, const Rect& rect, const Color& color) {
  if (!brush().batch || !sprite) return;
  // Only for the test below: Paint multiplies by the tint itself, so the plain colour is passed
  // on.
  Color seen = color * brush().tint;
  bool black = sprite->opaque() && seen.r == 0 && seen.g == 0 && seen.b == 0;
  if (black) Fill(rect, color);  // the night between two lives: nobody sees what is on it
  else Paint(sprite->patch(), brush().axes, BoxOf(rect), color);
}

void Painter::Text(std::string_view text, const Rect& box, const TextStyle& style) {
  if (!brush().batch) return;
  SetLines(text, box, style, [&](std::string_view line, vec2 at) { Line(line, at, style); });
}

void Painter::Line(std::string_view line, vec2 at, const TextStyle& style) {
  Brush& b = brush();
  if (!b.batch) return;
  float scale = glm::length(b.axes.y) * b.sharpness, size = style.size * scale;
  // Letters are set at the size they will have on the target: style size 12 at sharpness 2 and no
  // other scale gives 24. Past these limits a glyph of the nearest size is stretched instead,
  // which also rules out the upright way.
  int pixels = std::clamp(Round(size), 4, Font::kLargest);
  bool upright = b.axes.x.y == 0 && b.axes.x.x == b.axes.y.y && Round(size) == pixels;
  vec2 start = vec2(b.axes.At(at)) * b.sharpness;
  // Leads from pixels of the target back to those of the screen, since start already holds pose
  // and sharpness.
  Axes whole;
  whole.x /= b.sharpness;
  whole.y /= b.sharpness;
  for (const Font::Glyph& glyph : style.face().Set(line, pixels)) {
    // Nothing to draw here; the others don't move up, as each glyph brings its own pen.
    if (!glyph.patch.page) continue;
    if (upright) {
      vec2 pen(start.x + glyph.pen * size, std::round(start.y));
      if (pixels >= kSmallText) pen.x = std::round(pen.x);
      Paint(glyph.patch, whole, {pen + glyph.box.min, pen + glyph.box.max}, style.color);
    } else {
      // What one pixel of the glyph measures before the pose: style size 12 set at 24 gives 0.5.
      float pixel = style.size / pixels;
      vec2 pen = at + vec2(glyph.pen * style.size, 0);
      Paint(glyph.patch, b.axes, {pen + glyph.box.min * pixel, pen + glyph.box.max * pixel},
            style.color);
    }
  }
}

void Painter::SetTint(const Color& tint) { brush().tint = tint; }
const Color& Painter::tint() { return brush().tint; }
void Painter::SetPose(const Pose& pose) { brush().axes = Axes(pose); }
void Painter::SetGamma(float gamma) {
  if (brush().batch) brush().batch->SetGamma(gamma);
}

void Painter::PushClip(const Rect& rect) {
  std::vector<Bounds>& clips = brush().clips;
  Bounds clip = BoxOf(rect);
  if (!clips.empty()) {
    clip.min = max(clip.min, clips.back().min);
    // Keeps the box from turning inside out when the two don't meet: 150 to 200 within 0 to 100
    // becomes an empty one at 150. As each clip lies within the one before, Paint needs only the
    // last.
    clip.max = max(min(clip.max, clips.back().max), clip.min);
  }
  clips.push_back(clip);
}
void Painter::PopClip() {
  if (!brush().clips.empty()) brush().clips.pop_back();
}

void Painter::Begin(Batch& batch, float sharpness) {
  Brush& b = brush();
  Batch::View& view = batch.Look();
  // Maps 0 to -1 and the full width or height to 1, as clip space wants it.
  vec2 scale = 2.0f / vec2(Screen::width(), Screen::height());
  view.matrix[0][0] = scale.x;
  view.matrix[1][1] = scale.y;
  view.matrix[3] = {-1, -1, 0, 1};
  view.sharpness = sharpness;
  b.batch = &batch;
  b.sharpness = sharpness;
  b.tint = {};
  b.axes = {};
  b.clips.clear();
}
void Painter::End() { brush().batch = nullptr; }
