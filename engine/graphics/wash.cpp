/*
 * Shrinks soft pictures to a few colours and mixes the washes made of them into one net of
 * coloured knots. Mix finds the part of the view to cover, asks each picture for its colour at
 * every knot and lays the paints over each other in the order given. For weak machines Thin then
 * removes lines of knots. Mix and Thin keep their scratch lists in statics, so only one net may be
 * mixed at a time.
 */
#include "engine/graphics/wash.h"

namespace {

constexpr int kPixels = 48;  // of a soft picture's longer side
// A view 2 wide and 2 high takes 64 cells across, thus 65 columns, and 36 upwards, thus 37 rows,
// or 38 if rounding makes it 37 cells.
constexpr vec2 kCell{2.0f / (WashNet::kMostColumns - 1),
                     2.0f / (WashNet::kMostRows - 2)};  // rounding may add a row
constexpr float kMissed = 4 / 255.0f;  // a colour may be wrong by so much on a weak machine

// Of `count` lines of knots, puts those into `kept` between which the colours run straight.
void Choose(int count, int length, auto knot, std::vector<int>& kept) {
  auto straight = [&](int from, int to) {
    for (int line = from + 1; line < to; ++line)
      for (int i = 0; i < length; ++i) {
        float share = static_cast<float>(line - from) / static_cast<float>(to - from);
        glm::vec4 wrong = glm::mix(knot(from, i), knot(to, i), share) - knot(line, i);
        if (glm::any(glm::greaterThan(glm::abs(wrong), glm::vec4(kMissed)))) return false;
      }
    return true;
  };
  kept.assign(1, 0);
  for (int line = 2; line < count; ++line)
    if (!straight(kept.back(), line)) kept.push_back(line - 1);
  kept.push_back(count - 1);
}

}  // namespace

SoftPicture::SoftPicture(const std::vector<uint8_t>& pixels, int width, int height) {
  int longer = std::max(width, height);
  // 400 by 100 becomes 48 by 12, while 30 by 20 stays as it is. A very thin picture still keeps
  // one pixel across.
  width_ = std::max(width * std::min(kPixels, longer) / longer, 1);
  height_ = std::max(height * std::min(kPixels, longer) / longer, 1);
  pixels_.resize(size_t{1} * width_ * height_);
  for (int y = 0; y < height_; ++y)
    for (int x = 0; x < width_; ++x) {
      // Each block begins where its neighbour ends, so no pixel is left out or counted twice: 100
      // pixels made into 48 begin with 0 to 2 and 2 to 4.
      int left = x * width / width_, right = std::max((x + 1) * width / width_, left + 1);
      int top = y * height / height_, bottom = std::max((y + 1) * height / height_, top + 1);
      glm::vec4 sum(0);
      for (int row = top; row < bottom; ++row)
        for (int column = left; column < right; ++column) {
          const uint8_t* pixel = &pixels[4 * (size_t{1} * row * width + column)];
          sum += glm::vec4(pixel[0], pixel[1], pixel[2], pixel[3]);
        }
      pixels_[y * width_ + x] = sum / (255.0f * (right - left) * (bottom - top));
    }
}

glm::vec4 SoftPicture::At(vec2 uv) const {
  if (uv.x < 0 || uv.x > 1 || uv.y < 0 || uv.y > 1) return glm::vec4(0);
  // Colours belong to the middles of pixels, hence the half: in 48 pixels, 0.5 falls on 23.5,
  // evenly between 23 and 24.
  float x = std::clamp(uv.x * width_ - 0.5f, 0.0f, width_ - 1.0f);
  float y = std::clamp((1 - uv.y) * height_ - 0.5f, 0.0f, height_ - 1.0f);
  int left = static_cast<int>(x), top = static_cast<int>(y);
  int right = std::min(left + 1, width_ - 1), bottom = std::min(top + 1, height_ - 1);
  auto row = [&](int at) {
    return glm::mix(pixels_[at * width_ + left], pixels_[at * width_ + right], x - left);
  };
  return glm::mix(row(top), row(bottom), y - top);
}

void WashNet::Mix(std::span<const Wash> washes, bool rough) {
  Bounds seen = Bounds::Empty();
  for (const Wash& wash : washes) {
    vec2 reach = abs(wash.right) + abs(wash.up);
    seen.Include(wash.center - reach);
    seen.Include(wash.center + reach);
  }
  Mix(washes, {max(seen.min, vec2(-1)), min(seen.max, vec2(1))}, rough);
}

void WashNet::Mix(std::span<const Wash> washes, const Bounds& part, bool rough) {
  struct Placed {
    const Wash* wash;
    vec2 x, y;  // how far one is across the picture, for each step to the right and up
  };
  static std::vector<Placed> placed;
  placed.clear();
  for (const Wash& wash : washes) {
    // The inverse of the picture's full sides. With right (0.5, 0) and up (0, 0.25) the area is
    // 0.25, and one step to the right crosses the picture once, one step up twice. Without an area
    // there is no inverse.
    float area = 2 * (wash.right.x * wash.up.y - wash.right.y * wash.up.x);
    if (area == 0) continue;
    placed.push_back(
        {&wash, vec2(wash.up.y, -wash.right.y) / area, vec2(-wash.up.x, wash.right.x) / area});
  }

  knots.clear();
  vec2 cells = ceil(max(part.size(), vec2(0)) / kCell);
  columns = static_cast<int>(cells.x) + 1;
  // With nothing to cover the net stays without knots, and ForEachTriangle finds no triangles.
  if (cells.x < 1 || cells.y < 1) return;
  for (int y = 0; y <= cells.y; ++y)
    for (int x = 0; x < columns; ++x) {
      vec2 place = part.min + part.size() * vec2(x, y) / cells;
      glm::vec4 color(0);
      for (const Placed& p : placed) {
        vec2 away = place - p.wash->center;
        glm::vec4 paint = p.wash->picture->At(p.x * away.x + p.y * away.y + 0.5f) * p.wash->tint;
        color = paint + color * (1 - paint.a);
      }
      knots.push_back({place, color});
    }
  if (rough) Thin();
}

void WashNet::Thin() {
  static std::vector<int> kept_columns, kept_rows;
  int rows = static_cast<int>(knots.size()) / columns;
  auto color = [&](int x, int y) { return knots[y * columns + x].color; };
  Choose(columns, rows, color, kept_columns);
  Choose(
      rows, columns, [&](int y, int x) { return color(x, y); }, kept_rows);
  // Knots move forward within the same list. This works because kept lines ascend, so none is
  // overwritten before it is read; columns must keep its old value until the copying is done.
  auto next = knots.begin();
  for (int y : kept_rows)
    for (int x : kept_columns) *next++ = knots[y * columns + x];
  knots.erase(next, knots.end());
  columns = static_cast<int>(kept_columns.size());
}
