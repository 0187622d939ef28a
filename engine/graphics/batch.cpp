/*
 * Gathers quads and triangles into shared vertices and indices, grouped in runs that each go out
 * as one draw call. Begin empties it, and Look must open a view before anything is added, as
 * places are judged by the latest view. Quad and Triangles drop what can't be seen, let Use choose
 * or open the run in run_, and then append to it. Runs may be joined out of turn, so pieces_
 * records which stretch of indices belongs to which run.
 */
#include "engine/graphics/batch.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/graphics/page.h"

namespace {

constexpr int kLookBack = 24;  // runs that are asked whether something still goes out with them
constexpr Bounds kView{vec2(-1), vec2(1)};
constexpr float kSmall = 0.4f;      // of the view's 4: what is lit takes that along
constexpr float kRounding = 1e-5f;  // of pages that are made to fit the view

// What a clip has scaled down to nothing costs nothing.
bool CanBeSeen(const Bounds& area) {
  vec2 size = area.size();
  return size.x > 0 && size.y > 0 && area.Overlaps(kView);
}

float AreaOf(const Bounds& bounds) { return bounds.size().x * bounds.size().y; }

Color Faded(const Color& color, float shown) {
  return {color.r, color.g, color.b, color.a * shown};
}

void Premultiply(const Color& color, uint8_t (&bytes)[4]) {
  // Clamps first, because a float outside a byte's range can't be converted reliably. Red 0.5 at
  // alpha 0.5 becomes 0.5 * 127.5 + 0.5, cut to 64.
  float alpha = Clamp01(color.a) * 255;
  bytes[0] = static_cast<uint8_t>(Clamp01(color.r) * alpha + 0.5f);
  bytes[1] = static_cast<uint8_t>(Clamp01(color.g) * alpha + 0.5f);
  bytes[2] = static_cast<uint8_t>(Clamp01(color.b) * alpha + 0.5f);
  bytes[3] = static_cast<uint8_t>(alpha + 0.5f);
}

// Twice the area of what is left of a triangle within the view, where a view's sides are 2 long.
float AreaInView(std::array<vec2, 3> triangle) {
  // Cuts the triangle at the view's four edges in turn. Each cut adds at most one corner, so no
  // more than 7 of the 8 places are used.
  std::array<vec2, 8> corners{triangle[0], triangle[1], triangle[2]};
  int count = 3;
  for (int axis : {0, 1})
    for (float side : {-1.0f, 1.0f}) {
      std::array<vec2, 8> whole = corners;
      int left = 0;
      for (int i = 0; i < count; ++i) {
        vec2 a = whole[i], b = whole[(i + 1) % count];
        // How far each end lies inside the edge, negative beyond it. From x 0 to x 3 against the
        // right edge that is 1 and -2, so the cut falls at 1 / 3 of the way, where x is 1.
        float from = 1 - a[axis] * side, to = 1 - b[axis] * side;
        if (from >= 0) corners[left++] = a;
        if ((from >= 0) != (to >= 0)) corners[left++] = Lerp(a, b, from / (from - to));
      }
      count = left;
    }
  float area = 0;
  for (int i = 0; i < count; ++i) {
    vec2 a = corners[i], b = corners[(i + 1) % count];
    area += a.x * b.y - a.y * b.x;
  }
  return std::abs(area);
}

}  // namespace

void Batch::Begin(bool rough) {
  Cover();
  views_.clear();
  films_.clear();
  gamma_ = 1;
  rough_ = rough;
}

// Forgets all that was added so far but keeps the views, since the latest one is still in use.
void Batch::Cover() {
  vertices_.clear();
  indices_.clear();
  pieces_.clear();
  runs_.clear();
  run_ = -1;
  washes_.clear();
  alone_.clear();
}

Batch::View& Batch::Look() { return views_.emplace_back(); }

// Joins the part that grows least by it, or becomes one more while there is room.
void Batch::Region::Include(const Bounds& area) {
  float least = INFINITY;
  Bounds* nearest = nullptr;
  Bounds joined;
  for (int i = 0; i < count_; ++i) {
    Bounds both = parts_[i];
    both.Include(area.min);
    both.Include(area.max);
    float grows = AreaOf(both) - AreaOf(parts_[i]);
    if (grows >= least) continue;
    least = grows;
    nearest = &parts_[i];
    joined = both;
  }
  // An area of 0.1 that would make the nearest part grow by 0.5 gets a part of its own; at 0.05 it
  // joins. Joined parts also take in empty room, which may cost another run but doesn't upset the
  // order.
  if (least > AreaOf(area) && count_ < kParts) parts_[count_++] = area;
  else if (nearest) *nearest = joined;
}

bool Batch::Region::Overlaps(const Bounds& area) const {
  return std::any_of(parts_.begin(), parts_.begin() + count_,
                     [&](const Bounds& part) { return part.Overlaps(area); });
}

bool Batch::Region::Overlaps(const Region& other) const {
  return std::any_of(parts_.begin(), parts_.begin() + count_,
                     [&](const Bounds& part) { return other.Overlaps(part); });
}

void Batch::Use(const Page& page, bool lit, const Bounds& area) {
  int view = views() - 1, last = static_cast<int>(runs_.size()) - 1;
  bool small = AreaOf(area) < kSmall;
  // Joining an earlier run puts the new piece beneath all later ones, so the search stops at the
  // first run it overlaps. With runs A and B, something on A's page joins A only if it is clear of
  // B.
  for (run_ = last; run_ >= 0 && run_ > last - kLookBack; --run_) {
    Run& run = runs_[run_];
    if (run.view != view) break;
    // Whatever joins makes the whole run lit if it is lit itself. An unlit piece enters a lit run
    // further back only when small; the last run takes either kind.
    if (run.page == &page && run.gamma == gamma_ && !run.washes &&
        (run.lit == lit || run_ == last || (run.lit && small))) {
      run.lit |= lit;
      run.covers.Include(area);
      return;
    }
    if (run.covers.Overlaps(area)) break;
  }
  run_ = last + 1;
  runs_.push_back({&page, view, gamma_, lit, 0, 0, 0, 0, Region(area)});
}

// The pointer holds only until the next call, since growing the indices may move them.
uint32_t* Batch::AddIndices(int count) {
  int first = static_cast<int>(indices_.size());
  runs_[run_].count += count;
  if (pieces_.empty() || pieces_.back().run != run_) pieces_.push_back({run_, first, 0});
  pieces_.back().count += count;
  indices_.resize(first + count);
  return indices_.data() + first;
}

Bounds Batch::Covered(const vec3& center, const vec2& right, const vec2& up) const {
  // right and up are half the sides, so a turned quad with (0.3, 0.1) and (-0.1, 0.3) reaches 0.4
  // each way. The box is larger than the quad itself.
  vec2 middle = Seen(center), reach = abs(Seen(right)) + abs(Seen(up));
  return {middle - reach, middle + reach};
}

bool Batch::Fills(const vec3& center, const vec2& right, const vec2& up) const {
  // What fills a smaller viewport hides nothing outside it. A turned quad is refused below, as its
  // box could cover the view while its corners leave gaps.
  if (views_.back().viewport != Rect{0, 0, 1, 1}) return false;
  if (Seen(right).y != 0 || Seen(up).x != 0) return false;
  Bounds area = Covered(center, right, up);
  return area.Contains(kView.min + kRounding) && area.Contains(kView.max - kRounding);
}

void Batch::Quad(const Sprite* sprite, const vec3& center, const vec2& right, const vec2& up,
                 const Color& color, bool lit) {
  if (shown_ < 1 && sprite && sprite->soft(true)) {  // what has no edges fades as light does
    // The fade moves into the alpha, 0.8 at half shown becoming 0.4. shown_ is 1 meanwhile, or the
    // inner call would come back here without end.
    float shown = std::exchange(shown_, 1);
    Quad(sprite, center, right, up, Faded(color, shown), lit);
    shown_ = shown;
    return;
  }
  // Nothing beneath a full, opaque picture shows, so it needn't be drawn.
  if (sprite && sprite->opaque() && color.a * shown_ >= 1 && Fills(center, right, up)) Cover();
  if (sprite && !lit && sprite->soft(rough_) && AddWash(*sprite, center, right, up, color)) return;
  bool upright = right.y == 0 && up.x == 0;  // or there might be cracks between the strips
  if (!sprite || sprite->strips().empty() || !upright || color.a <= 0)
    return Quad(sprite ? sprite->patch() : Plain(), center, right, up, color, lit);
  Bounds area = Covered(center, right, up);
  if (!CanBeSeen(area)) return;
  Use(*sprite->patch().page, lit, area);
  const Bounds& uv = sprite->patch().uv;
  for (const Bounds& strip : sprite->strips()) {
    // Strips are measured from 0 to 1 across the sprite, while right is half its width. A strip
    // from 0.5 to 1 gets middle 0.5 and half 0.5, and so spans 0 to 1 times right.
    vec2 middle = strip.center() * 2.0f - 1.0f, half = strip.size();
    Patch part{sprite->patch().page,
               {uv.min + strip.min * uv.size(), uv.min + strip.max * uv.size()}};
    AddQuad(part, center + vec3(right * middle.x + up * middle.y, 0), right * half.x, up * half.y,
            color, lit);
    // Neighbours end at the very same place: rounded apart, they would leave a crack.
    Vertex* corners = &vertices_[vertices_.size() - 4];
    corners[0].position.x = corners[3].position.x = center.x + right.x * (2 * strip.min.x - 1);
    corners[1].position.x = corners[2].position.x = center.x + right.x * (2 * strip.max.x - 1);
  }
}

void Batch::Quad(const Patch& patch, const vec3& center, const vec2& right, const vec2& up,
                 const Color& color, bool lit) {
  Bounds area = Covered(center, right, up);
  if (color.a <= 0 || !CanBeSeen(area)) return;
  Use(*patch.page, lit, area);
  AddQuad(patch, center, right, up, color, lit);
}

// Needs Use to have set run_. Corners go round from the lower left: 0 and 1 below, 2 and 3 above,
// split along the line from 0 to 2.
void Batch::AddQuad(const Patch& patch, const vec3& center, const vec2& right, const vec2& up,
                    const Color& color, bool lit) {
  const Bounds& uv = patch.uv;
  auto first = static_cast<uint32_t>(vertices_.size());
  Vertex vertex{center, uv.min, {}, static_cast<uint8_t>(lit ? 255 : 0)};
  // The fade travels beside the colour: 0.75 shown gives 64. Triangles puts it into the alpha
  // instead.
  vertex.gone = static_cast<uint8_t>(255 * (1 - Clamp01(shown_)) + 0.5f);
  runs_[run_].fades |= vertex.gone > 0;
  Premultiply(color, vertex.color);
  vertices_.resize(first + 4, vertex);
  Vertex* v = &vertices_[first];
  v[0].position -= vec3(right + up, 0);
  v[1].position += vec3(right - up, 0);
  v[2].position += vec3(right + up, 0);
  v[3].position += vec3(up - right, 0);
  v[1].uv = {uv.max.x, uv.min.y};
  v[2].uv = uv.max;
  v[3].uv = {uv.min.x, uv.max.y};
  uint32_t* index = AddIndices(6);
  for (uint32_t corner : {0, 1, 2, 0, 2, 3}) *index++ = first + corner;
}

Patch Batch::Plain() const {
  // Weak machines pay more for each look at a white spot than for another draw call.
  bool shares = !rough_ && run_ >= 0 && runs_[run_].page->has_white();
  const Page* page = shares ? runs_[run_].page : &Page::White();
  return {page, {page->white_spot(), page->white_spot()}};
}

void Batch::Triangles(const Patch& patch, const Corner* corners, int count, const int* indices,
                      int index_count, bool lit) {
  Bounds area = Bounds::Empty();
  // Kept between calls to save allocating anew, so calls must not overlap.
  static std::vector<vec2> seen;  // where each corner is in the view
  seen.clear();
  for (int i = 0; i < count; ++i) area.Include(seen.emplace_back(Seen(corners[i].position)));
  if (!area.Overlaps(kView)) return;
  Use(*patch.page, lit, area);
  auto first = static_cast<uint32_t>(vertices_.size());
  // All corners are added, even those of triangles skipped below, so that an index needs only
  // first added to it.
  vertices_.resize(first + count);
  for (int i = 0; i < count; ++i) {
    Vertex& v = vertices_[first + i];
    v.position = corners[i].position;
    v.uv = patch.uv.min + corners[i].uv * patch.uv.size();
    Premultiply(Faded(corners[i].color, shown_), v.color);
    v.lit = lit ? 255 : 0;
  }
  for (int i = 0; i < index_count; i += 3) {
    Bounds triangle = Bounds::Empty();
    for (int corner : {0, 1, 2}) triangle.Include(seen[indices[i + corner]]);
    if (!triangle.Overlaps(kView)) continue;  // most of a long land
    uint32_t* index = AddIndices(3);
    for (int corner : {0, 1, 2}) *index++ = first + indices[i + corner];
  }
}

int Batch::draw_calls() const {
  // Triangles opens its run before it sorts out single triangles, so a run may end up with no
  // indices and isn't drawn.
  return static_cast<int>(
      std::count_if(runs_.begin(), runs_.end(), [](const Run& run) { return run.count > 0; }));
}

float Batch::layers() const {
  float layers = 0;
  for (const Run& run : runs_) {
    const View& view = views_[run.view];
    // A view's area is 4 and AreaInView gives twice the area, hence 8. Filling a viewport of half
    // the width counts 8 / 16 = 0.5 layers.
    float whole = 8 / (view.viewport.width * view.viewport.height);
    // Relies on a run's indices lying in one stretch from run.first, whereas AddIndices appends
    // them in the order of calls.
    for (int i = run.first; i < run.first + run.count; i += 3) {
      std::array<vec2, 3> seen;
      for (int corner = 0; corner < 3; ++corner)
        seen[corner] = view.matrix * glm::vec4(vertices_[indices_[i + corner]].position, 1);
      layers += AreaInView(seen) / whole;
    }
  }
  return layers;
}
