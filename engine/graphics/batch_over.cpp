// What lies over others in a batch: washes that are mixed, and films over the finished picture.
#include "engine/graphics/batch.h"
#include "engine/graphics/page.h"

namespace {

constexpr float kSmall = 0.1f;    // share of the view; such a wash is cheap to paint by itself
constexpr float kBleeds = 0.06f;  // into the next cell of the net that it is mixed on

glm::vec4 Premultiplied(const Color& color) {
  return {vec3(color.r, color.g, color.b) * color.a, color.a};
}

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
    if (run.washes == 1) {
      AddQuad(first.patch, first.center, first.right, first.up, first.color, false);
    } else {
      const Run* under = run_ > 0 ? &runs_[run_ - 1] : nullptr;
      if (under && under->page->has_white() && under->view == run.view && !under->lit &&
          under->gamma == run.gamma)
        runs_.back().page = under->page;  // the net needs no more of it than its white spot
      else runs_.back().page = Plain().page;
      net_.Mix(std::span(washes_).subspan(run.first_wash, run.washes));
      AddNet(views_[run.view], first.center.z);
    }
  }
  washes_.clear();
  Join();
}

// The net lies in the view, its corners in the world.
void Batch::AddNet(const View& view, float depth) {
  vec2 origin = view.matrix * glm::vec4(0, 0, depth, 1), x = view.matrix[0], y = view.matrix[1];
  float area = x.x * y.y - x.y * y.x;
  vec2 white = Plain().uv.min;
  auto first = static_cast<uint32_t>(vertices_.size());
  for (const WashNet::Knot& knot : net_.knots) {
    vec2 seen = knot.place - origin;
    vec2 place(seen.x * y.y - seen.y * y.x, seen.y * x.x - seen.x * x.y);
    Vertex vertex{vec3(place / area, depth), white, {}, {}};
    for (int i = 0; i < 4; ++i)
      vertex.color[i] = static_cast<uint8_t>(Clamp01(knot.color[i]) * 255 + 0.5f);
    vertices_.push_back(vertex);
  }
  net_.ForEachTriangle([&](uint32_t a, uint32_t b, uint32_t c) {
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
