// What lies over others in a batch: washes that are mixed, and films over the finished picture.
#include "engine/graphics/batch.h"
#include "engine/graphics/page.h"

namespace {

constexpr float kSmall = 0.1f;    // share of the view; such a wash is cheap to paint by itself
constexpr float kBleeds = 0.06f;  // into the next cell of the net that it is mixed on

glm::vec4 Premultiplied(const Color& color) {
  return {vec3(color.r, color.g, color.b) * color.a, color.a};
}

void Write(const glm::vec4& color, uint8_t* bytes) {
  for (int i = 0; i < 4; ++i) bytes[i] = static_cast<uint8_t>(Clamp01(color[i]) * 255 + 0.5f);
}

// Leads from a view back to the world.
struct WayBack {
  vec2 x, y;
  float area;
  explicit WayBack(const glm::mat4& view) : x(view[0]), y(view[1]), area(x.x * y.y - x.y * y.x) {}
  vec2 operator()(vec2 seen) const {
    return vec2(seen.x * y.y - seen.y * y.x, seen.y * x.x - seen.x * x.y) / area;
  }
};

}  // namespace

bool Batch::AddWash(const Sprite& sprite, const vec3& center, const vec2& right, const vec2& up,
                    const Color& color) {
  vec2 x = Seen(right), y = Seen(up);
  if (std::abs(x.x * y.y - x.y * y.x) < kSmall) return false;
  if (color.a <= 0) return true;
  int index = views() - 1;
  Bounds area = Covered(center, right, up);
  area.min -= kBleeds;
  area.max += kBleeds;
  auto run = runs_.rbegin();  // the last washes, if nothing lies between
  while (run != runs_.rend() && !run->washes && run->view == index && !run->covers.Overlaps(area))
    ++run;
  if (run == runs_.rend() || !run->washes || run->view != index || run->gamma != gamma_) {
    runs_.push_back({sprite.patch().page, index, gamma_, false, 0, 0,
                     static_cast<int>(washes_.size()), 0, Region(area)});
    run = runs_.rbegin();
  }
  ++run->washes;
  run->covers.Include(area);
  washes_.push_back({sprite.soft(rough_), Seen(center), x, y, Premultiplied(color)});
  alone_.push_back({sprite.patch(), center, right, up, color});
  return true;
}

void Batch::MixWashes() {
  if (washes_.empty()) return Join();
  std::swap(runs_, unmixed_);
  runs_.clear();
  for (const Run& run : unmixed_) {
    run_ = static_cast<int>(runs_.size());
    runs_.push_back(run);
    if (!run.washes) continue;
    runs_.back().washes = 0;
    const Alone& first = alone_[run.first_wash];
    // Without a graphics card even a single one costs more as a picture.
    if (run.washes == 1 && !rough_) {
      AddQuad(first.patch, first.center, first.right, first.up, first.color, false);
    } else {
      net_.Mix(std::span(washes_).subspan(run.first_wash, run.washes), rough_);
      AddNet(views_[run.view], first.center.z);
    }
  }
  washes_.clear();
  Join();
}

// The net lies in the view, its corners in the world.
void Batch::AddNet(const View& view, float depth) {
  Run& run = runs_[run_];
  const Run* under = run_ > 0 ? &runs_[run_ - 1] : nullptr;
  if (!rough_ && under && under->page->has_white() && under->view == run.view && !under->lit &&
      under->gamma == run.gamma)
    run.page = under->page;  // the net needs no more of it than its white spot
  else run.page = Plain().page;
  vec2 origin = view.matrix * glm::vec4(0, 0, depth, 1), white = Plain().uv.min;
  WayBack in_world(view.matrix);
  auto first = static_cast<uint32_t>(vertices_.size());
  for (const WashNet::Knot& knot : net_.knots) {
    Vertex vertex{vec3(in_world(knot.place - origin), depth), white, {}, {}};
    Write(knot.color, vertex.color);
    vertices_.push_back(vertex);
  }
  auto seen = [&](uint32_t knot) { return vertices_[first + knot].color[3] > 0; };
  net_.ForEachTriangle([&](uint32_t a, uint32_t b, uint32_t c) {
    if (!seen(a) && !seen(b) && !seen(c)) return;  // between washes that lie apart
    uint32_t* index = AddIndices(3);
    for (uint32_t corner : {a, b, c}) *index++ = first + corner;
  });
}

void Batch::Lay(const Sprite& sprite, const vec3& center, const vec2& right, const vec2& up,
                const Color& color) {
  if (color.a <= 0) return;
  const View& view = views_.back();
  if (view.clears && film_view_ != views()) films_.clear();
  film_view_ = views();
  if (rough_ && !sprite.soft(rough_)) return;
  if (films_.size() == kMostFilms) return Quad(&sprite, center, right, up, color);
  films_.push_back(
      {sprite.patch(),
       {sprite.soft(rough_), Seen(center), Seen(right), Seen(up), Premultiplied(color)},
       view.viewport});
}
