// What lies over others in a batch: washes that are mixed, and films over the finished picture.
#include "engine/graphics/batch.h"
#include "engine/graphics/page.h"

namespace {

constexpr float kSmall = 0.1f;  // share of the view; such a wash is cheap to paint by itself

glm::vec4 Premultiplied(const Color& color) {
  return {vec3(color.r, color.g, color.b) * color.a, color.a};
}

vec2 Seen(const Batch::View& view, const vec2& side) { return view.matrix * glm::vec4(side, 0, 0); }
vec2 Seen(const Batch::View& view, const vec3& place) { return view.matrix * glm::vec4(place, 1); }

}  // namespace

bool Batch::AddWash(const Sprite& sprite, const vec3& center, const vec2& right, const vec2& up,
                    const Color& color) {
  const View& view = views_.back();
  vec2 x = Seen(view, right), y = Seen(view, up);
  if (std::abs(x.x * y.y - x.y * y.x) < kSmall) return false;
  if (color.a <= 0) return true;
  int index = views() - 1;
  if (runs_.empty() || !runs_.back().washes || runs_.back().view != index ||
      runs_.back().gamma != gamma_)
    runs_.push_back(
        {sprite.patch().page, index, gamma_, false, 0, 0, static_cast<int>(washes_.size())});
  ++runs_.back().washes;
  washes_.push_back({sprite.soft(rough_), Seen(view, center), x, y, Premultiplied(color)});
  alone_.push_back({sprite.patch(), center, right, up, color});
  return true;
}

void Batch::MixWashes() {
  if (washes_.empty()) return;
  std::swap(runs_, unmixed_);
  runs_.clear();
  for (const Run& run : unmixed_) {
    runs_.push_back(run);
    if (!run.washes) continue;
    runs_.back().first = static_cast<int>(indices_.size());
    runs_.back().washes = 0;
    const Alone& first = alone_[run.first_wash];
    if (run.washes == 1) {
      AddQuad(first.patch, first.center, first.right, first.up, first.color, false);
    } else {
      runs_.pop_back();
      runs_.push_back(
          {Plain().page, run.view, run.gamma, false, static_cast<int>(indices_.size()), 0});
      net_.Mix(std::span(washes_).subspan(run.first_wash, run.washes));
      AddNet(views_[run.view], first.center.z);
    }
  }
  washes_.clear();
}

// The net lies in the view, its corners in the world.
void Batch::AddNet(const View& view, float depth) {
  vec2 origin = Seen(view, vec3(0, 0, depth)), x = view.matrix[0], y = view.matrix[1];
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
  films_.push_back({sprite.patch(),
                    {sprite.soft(rough_), Seen(view, center), Seen(view, right), Seen(view, up),
                     Premultiplied(color)},
                    view.viewport});
}
