#include "game/land/earth.h"

#include <algorithm>
#include <functional>

#include "engine/graphics/axes.h"
#include "engine/time/time.h"
#include "game/play/world.h"

COMPONENTS(Earth);

namespace {

constexpr float kSeam = 0.6f;       // units that neighbours share, so that none shows
constexpr float kDarkens = 9;       // units below the lowest floor, where it is as dark as it gets
constexpr int kSoft = 4;            // corners on each of its hills, where they are round
constexpr float kLevel = 0.01f;     // units: what differs by less is one floor
constexpr float kFallsOff = 0.5f;   // units: so much lower a neighbour leaves a side to be seen
constexpr float kBayDepth = 0.9f;   // units by which the side of an abyss draws back
constexpr float kBayLength = 2.4f;  // units from one such bay to the next, about

// ---- what lies and grows there
constexpr float kInside = 0.1f;  // units from its sides that whatever lies in it keeps
constexpr float kSunk = 0.05f;   // units of a plant that are in the ground
constexpr float kFoot = 0.15f;   // units: half of a plant's foot, which feels how steep it is there
constexpr float kLeans = 0.8f;   // of that slope

// ---- how plants bend, as a share of their height
constexpr float kWind = 0.05f;
constexpr float kWindTurns = 1.3f;  // how fast, in radians a second
constexpr float kWave = 0.45f;      // how much later the next ones do, in radians a unit
constexpr float kBrushed = 0.9f;    // most, by him
constexpr float kBrushes = 1.1f;    // units from his middle that he does

// ---- how far behind the line that writes it, in units
constexpr float kLine = 0.07f;      // how thick that is
constexpr float kLineStays = 5;     // then the ink begins to run down
constexpr float kRunsDown = 14;     // and has come to the bottom so much later
constexpr float kStandsUp = 2;      // the grass begins to
constexpr float kStands = 3;        // and does so much later
constexpr float kStretches = 0.5f;  // of its height, beyond that, on its way

float Smooth(float t) { return t * t * (3 - 2 * t); }

// A side that nobody stands before draws back in long bays.
float Hollow(float deep) {
  return kBayDepth * Clamp01(deep / kBayLength) * (1.4f - std::cos(deep * 2 / kBayLength));
}

bool IsBare(const Earth::Sheet& sheet, float x) {
  return std::ranges::any_of(sheet.bare, [x](vec2 bare) { return x > bare.x && x < bare.y; });
}

// Whoever walks through grass parts it.
float Parted(vec2 way) {
  float near = 1 - glm::dot(way, way) / (kBrushes * kBrushes);
  return near > 0 ? kBrushed * way.x * near * near : 0;
}

}  // namespace

void Earth::Shape(const Sheet& sheet) {
  kind_ = sheet.kind;
  random_.seed(
      static_cast<unsigned>(static_cast<long>(sheet.left * 64 + sheet.top(sheet.left) * 4096)));
  Tear(sheet);
  for (const Coat& coat : kind_->coats) Cover(coat);
  for (const Strewn& things : kind_->holds) Bury(sheet, things);
  buried_ = stamps_.size();
  for (const Strewn& things : kind_->hangs) Hang(sheet, things);
  for (const Strewn& plants : kind_->grows) Grow(sheet, plants);
  // Pictures of one page go out together, and nobody sees which blade stands before which.
  auto by_page = [](const Stamp& a, const Stamp& b) {
    return std::less()(a.patch.page, b.patch.page);
  };
  std::stable_sort(stamps_.begin(), stamps_.begin() + buried_, by_page);
  std::stable_sort(stamps_.begin() + buried_, stamps_.end(), by_page);
}

Bounds Earth::bounds() const { return Axes(transform().pose()).Around(area_); }

void Earth::Draw(Batch& batch) {
  if (nets_.empty()) return;
  DrawNet(batch, nets_[0]);
  DrawStamps(batch, 0, buried_);  // snow lies over what is in the soil
  for (size_t i = 1; i < nets_.size(); ++i) DrawNet(batch, nets_[i]);
  DrawStamps(batch, buried_, stamps_.size());
}

void Earth::DrawNet(Batch& batch, const Net& net) const {
  static std::vector<Batch::Corner> placed;
  vec3 at = transform().position();
  float angle = transform().angle();
  placed = net.corners;
  if (!written())
    for (size_t i = 0; i < placed.size(); ++i) {
      vec3 edge = net.corners[i % columns_].position, &corner = placed[i].position;
      float behind = WrittenBehind(edge.x + at.x), deep = edge.y - corner.y;
      float run = Clamp01((behind - kLineStays) / kRunsDown);
      float line = deep > kLine ? kLine / deep * Clamp01(behind) : 0;
      corner = Lerp(edge, corner, std::max(run * run * run, line));
    }
  for (Batch::Corner& corner : placed)
    corner.position = at + vec3(Rotate(vec2(corner.position), angle), 0);
  batch.Triangles(nullptr, placed.data(), static_cast<int>(placed.size()), net.triangles.data(),
                  static_cast<int>(net.triangles.size()), net.lit);
}

void Earth::DrawStamps(Batch& batch, size_t first, size_t end) const {
  vec3 at = transform().position();
  vec2 x = Rotate({1, 0}, transform().angle()), y = Rotate({0, 1}, transform().angle());
  auto turned = [&](vec2 way) { return x * way.x + y * way.y; };
  vec2 feet = World::hero ? vec2(World::hero->transform().position() - at) : vec2(INFINITY);
  auto wind = static_cast<float>(std::fmod(Time::now() * kWindTurns, 2 * glm::pi<double>()));
  for (size_t i = first; i < end; ++i) {
    const Stamp& stamp = stamps_[i];
    vec2 center = stamp.center, up = stamp.up;
    if (stamp.bends > 0) {
      float bent = kWind * std::sin(wind - stamp.foot.x * kWave) + Parted(stamp.foot - feet);
      center.x += (center.y - stamp.foot.y) * bent * stamp.bends;
      up.x += up.y * bent * stamp.bends;
    }
    float grown = 1;
    if (!written()) {
      float begins = i < buried_ ? kLineStays + kRunsDown : kStandsUp;
      grown = Clamp01((WrittenBehind(stamp.foot.x + at.x) - begins) / kStands);
      grown *= 1 + kStretches * (1 - grown);
    }
    if (grown > 0)
      batch.Quad(stamp.patch, at + vec3(turned(Lerp(stamp.foot, center, grown)), 0),
                 turned(stamp.right) * std::min(grown, 1.0f), turned(up) * grown, stamp.color,
                 stamp.lit);
  }
}

// ---- its shape

float Earth::Any(float least, float most) {
  return std::uniform_real_distribution<float>(least, most)(random_);
}
int Earth::Any(int count) { return std::uniform_int_distribution<int>(0, count - 1)(random_); }

const Sprite& Earth::AnyOf(const Strewn& things) {
  return *things.pictures[Any(static_cast<int>(things.pictures.size()))];
}

// A row of corners below the one before it.
void Earth::AddRow(Net& net, const std::vector<vec2>& row, const Color& color) {
  int before = static_cast<int>(net.corners.size()) - static_cast<int>(row.size());
  for (const vec2& corner : row) {
    net.corners.push_back({vec3(corner, 0), vec2(0.5f), color});
    area_.Include(corner);
  }
  for (int i = 0; before >= 0 && i + 1 < std::ssize(row); ++i) {
    int above = before + i, below = above + static_cast<int>(row.size());
    for (int corner : {above, above + 1, below, below, above + 1, below + 1})
      net.triangles.push_back(corner);
  }
}

// One height for each corner of a row. They end as they begin, for there the next piece goes on.
std::vector<float> Earth::Hills(float height) {
  std::vector<float> tops(hills_ + 1, 0.0f), line(columns_);
  for (int i = 1; i < hills_; ++i) tops[i] = Any(0.0f, height);
  for (int i = 0; i < columns_; ++i) {
    float way = static_cast<float>(i * hills_) / static_cast<float>(columns_ - 1);
    int hill = std::min(static_cast<int>(way), hills_ - 1);
    float along = way - static_cast<float>(hill);
    line[i] = Lerp(tops[hill], tops[hill + 1], kind_->round ? Smooth(along) : along);
  }
  return line;
}

void Earth::Tear(const Sheet& sheet) {
  float width = sheet.right - sheet.left, top = sheet.top(sheet.left), deep = top - sheet.bottom;
  float right_top = sheet.top(sheet.right);
  hills_ = std::max(1, static_cast<int>(width / kind_->grain));
  float step = std::min(width / hills_ / (kind_->round ? kSoft : 1), sheet.grain);
  columns_ = std::max(1, static_cast<int>(std::ceil(width / step))) + 1;
  std::vector<float> hills = Hills(kind_->rough);

  Net soil;
  // `depth` goes from 0, the edge, to 1, the bottom.
  auto row = [&](float left, float right, float depth) {
    std::vector<vec2> corners;
    for (int i = 0; i < columns_; ++i) {
      float part = static_cast<float>(i) / static_cast<float>(columns_ - 1),
            x = Lerp(left, right, part);
      float edge = sheet.top(std::clamp(x, sheet.left, sheet.right));
      if (depth == 0) edge += hills[i];
      corners.emplace_back(x, Lerp(edge, sheet.bottom, depth));
    }
    float below = sheet.bottom + kDepth - Lerp(top, sheet.bottom, depth);
    auto ink = [&](const GroundKind& of) { return Lerp(of.ink, of.deep, below / kDarkens); };
    AddRow(soil, corners, ink(*kind_));
    for (const Border& border : sheet.borders)
      for (auto corner = soil.corners.end() - columns_; corner != soil.corners.end(); ++corner) {
        float away = std::abs(corner->position.x - border.x) / border.way;
        corner->color = Lerp(corner->color, ink(*border.kind), border.share * (1 - Clamp01(away)));
      }
    sides_[0].push_back({std::max(left, sheet.left), corners.front().y});
    sides_[1].push_back({std::min(right, sheet.right), corners.back().y});
  };
  // Whoever stands to the right is drawn later, so this one reaches below him, and never over him.
  bool right_wall = sheet.right_neighbour > right_top + kLevel;
  row(sheet.left, sheet.right + (right_wall ? kSeam : 0), 0);
  // A side is torn down to the ground before it, and goes on below that.
  float left_foot = sheet.left_neighbour < top - kLevel ? sheet.left_neighbour : top;
  float right_foot = sheet.right_neighbour < right_top - kLevel ? sheet.right_neighbour : right_top;
  float left_seam = sheet.begins ? kSeam : 0;
  for (float height = top; height > sheet.bottom;) {
    bool on_foot = height < top && (height == left_foot || height == right_foot);
    float next = height - (on_foot ? kLevel : Any(0.6f, 1.4f) * kind_->layer);
    for (float foot : {left_foot, right_foot})
      if (foot < height && next < foot) next = foot;
    height = std::max(next, sheet.bottom);
    float depth = (top - height) / deep, right_height = Lerp(right_top, sheet.bottom, depth);
    float left = height < left_foot ? left_seam : -Any(0.0f, kind_->torn);
    float right = right_height < right_foot ? kSeam : -Any(0.0f, kind_->torn);
    if (right_foot == -INFINITY) right -= Hollow(top - height);
    row(sheet.left - left, sheet.right + right, depth);
  }
  nets_.push_back(std::move(soil));
}

void Earth::Cover(const Coat& coat) {
  Net net;
  net.lit = coat.lit;
  std::vector<vec2> above, below;
  std::vector<float> frayed = Hills(coat.frayed);
  for (int i = 0; i < columns_; ++i) {
    vec2 edge = nets_[0].corners[i].position;
    edge.x = std::clamp(edge.x, sides_[0][0].x, sides_[1][0].x);
    float deep = coat.to - frayed[i];
    Span sides = Between(edge.y + deep, edge.y);
    above.push_back(edge + vec2(0, coat.from));
    below.emplace_back(std::clamp(edge.x, sides.left, sides.right), edge.y + deep);
  }
  AddRow(net, above, coat.color);
  AddRow(net, below, coat.fades);
  nets_.push_back(std::move(net));
}

Earth::Span Earth::Between(float low, float high) const {
  auto at = [](const std::vector<vec2>& side, float height) {
    for (size_t i = 1; i < side.size(); ++i)
      if (height >= side[i].y || i + 1 == side.size())
        return Lerp(side[i].x, side[i - 1].x,
                    (height - side[i].y) / std::max(side[i - 1].y - side[i].y, 0.001f));
    return side[0].x;
  };
  Span span{at(sides_[0], low), at(sides_[1], low)};
  for (float height : {(low + high) / 2, high}) {
    span.left = std::max(span.left, at(sides_[0], height));
    span.right = std::min(span.right, at(sides_[1], height));
  }
  return span;
}

// ---- what lies in it, hangs from it and grows on it

void Earth::Bury(const Sheet& sheet, const Strewn& things) {
  float deepest = sheet.top(sheet.left) - sheet.bottom - 1;
  float next = things.rows > 0 ? things.rows : INFINITY;
  for (float row = 0; row < deepest; row += next)
    if (things.repeated) Repeat(sheet, things, row + things.depth.least);
    else BuryRow(sheet, things, row);
}

void Earth::BuryRow(const Sheet& sheet, const Strewn& things, float row) {
  for (float x = sheet.left + Any(things.every) / 2; x < sheet.right; x += Any(things.every)) {
    float size = Any(things.size), side = things.mirrored && Any(2) == 0 ? -size : size;
    Stamp stamp = Make(things, AnyOf(things), {side, size}, Any(things.turn));
    vec2 place{x, sheet.top(x) - row - Any(things.depth)};
    vec2 reach = abs(stamp.right) + abs(stamp.up) + kInside;
    Span sides = Between(place.y - reach.y, place.y + reach.y);
    float edge = std::min(sheet.top(place.x - reach.x), sheet.top(place.x + reach.x));
    bool sticks_out = place.x - reach.x < sides.left || place.x + reach.x > sides.right;
    bool may_look_out = things.depth.least < 0 && !IsBare(sheet, x);
    if (!sticks_out && (place.y + reach.y < edge || may_look_out)) Put(stamp, place, place);
  }
}

// From the edge down, as far as a side can be seen.
void Earth::Hang(const Sheet& sheet, const Strewn& things) {
  for (int side : {0, 1}) {
    float top = sheet.top(side ? sheet.right : sheet.left);
    float foot = std::max(side ? sheet.right_neighbour : sheet.left_neighbour, sheet.bottom);
    if (foot > top - kFallsOff) continue;
    for (float y = top - Any(things.depth); y > foot; y -= Any(things.every)) {
      float size = Any(things.size), outwards = side ? 1 : -1;
      Stamp stamp = Make(things, AnyOf(things), {size * outwards, size}, Any(things.turn));
      if (y - 2 * stamp.up.y < foot) break;
      Span sides = Between(y - stamp.up.y, y);
      vec2 corner{side ? sides.right - kSunk : sides.left + kSunk, y};
      Put(stamp, corner, corner + stamp.right - stamp.up);
    }
  }
}

void Earth::Grow(const Sheet& sheet, const Strewn& plants) {
  if (plants.repeated) return Repeat(sheet, plants, plants.depth.least);
  float left = sheet.left, right = sheet.right;
  if (sheet.left_neighbour < sheet.top(left) - kFallsOff) left += plants.clear;
  if (sheet.right_neighbour < sheet.top(right) - kFallsOff) right -= plants.clear;
  for (float x = left + Any(0.0f, plants.every.most); x < right; x += Any(plants.every))
    for (auto left_here = std::lround(Any(plants.together)); left_here > 0 && x < right;
         --left_here, x += plants.apart * Any(0.6f, 1.4f)) {
      float size = Any(plants.size), side = plants.mirrored && Any(2) == 0 ? -size : size;
      float rise = (sheet.top(x + kFoot) - sheet.top(x - kFoot)) / (2 * kFoot);
      Stamp stamp = Make(plants, AnyOf(plants), {side, size},
                         glm::degrees(std::atan(rise)) * kLeans + Any(plants.turn));
      float half = std::abs(stamp.right.x);
      if (x - half < sheet.left || x + half > sheet.right) continue;
      if (plants.clear > 0 && IsBare(sheet, x)) continue;
      if (plants.level && std::abs(sheet.top(x + half) - sheet.top(x - half)) > kLevel) continue;
      vec2 foot{x, sheet.top(x) - Any(plants.depth)};
      Put(stamp, foot, foot + stamp.up * (1 - kSunk / glm::length(stamp.up)));
    }
}

// One beside the other from wherever the land's own places begin, so that the next piece goes on
// where this one ends.
void Earth::Repeat(const Sheet& sheet, const Strewn& pattern, float depth) {
  const Sprite& first = *pattern.pictures[0];
  float width = first.size().x * pattern.size.least, height = first.size().y * pattern.size.least;
  for (float i = std::floor(sheet.left / width); i * width < sheet.right; ++i) {
    float middle = std::clamp((i + 0.5f) * width, sheet.left, sheet.right);
    float top = sheet.top(middle) - depth;
    Span sides = Between(top - height, top);
    float begin = Clamp01(sides.left / width - i), end = Clamp01(sides.right / width - i);
    if (end <= begin) continue;
    auto number = static_cast<size_t>(std::abs(i + std::round(depth)));
    Stamp stamp = Make(pattern, *pattern.pictures[number % pattern.pictures.size()],
                       vec2(pattern.size.least), 0);
    Bounds& uv = stamp.patch.uv;
    float from = uv.min.x, across = uv.size().x;
    uv.min.x = from + across * begin;
    uv.max.x = from + across * end;
    stamp.right.x = (end - begin) * width / 2;
    vec2 center{(i + (begin + end) / 2) * width, top - height / 2};
    Put(stamp, {center.x, top}, center);
  }
}

Earth::Stamp Earth::Make(const Strewn& of, const Sprite& picture, vec2 scale, float angle) {
  vec2 half = picture.size() * 0.5f * scale;
  Color color = of.color;
  color.a *= Any(of.strength);
  Stamp stamp{picture.patch()};
  stamp.right = Rotate({half.x, 0}, angle);
  stamp.up = Rotate({0, half.y}, angle);
  stamp.color = color;
  stamp.bends = of.bends;
  stamp.lit = of.lit;
  return stamp;
}

void Earth::Put(Stamp stamp, vec2 foot, vec2 center) {
  stamp.foot = foot;
  stamp.center = center;
  vec2 reach = abs(stamp.right) + abs(stamp.up);
  area_.Include(center - reach);
  area_.Include(center + reach);
  stamps_.push_back(stamp);
}
