#include "game/world/earth.h"

#include <algorithm>
#include <functional>

#include "engine/log.h"
#include "engine/object/object.h"

COMPONENTS(Earth);

namespace {

constexpr float kTurf = 0.12f;              // how high the edge lives above the ground
constexpr float kLayer = 0.8f;              // between two corners of a torn side
constexpr float kTorn = 0.35f;              // how far these draw back: whoever leans there is seen
constexpr float kSeam = 0.6f;               // that neighbours share, so that none shows
constexpr Color kInk{0.7f, 0.7f, 0.7f, 1};  // black by daylight: see letters in content/art

constexpr int kGrasses = 6, kCurls = 3, kRoots = 3, kLetters = 20, kLayers = 2;  // pictures of each

constexpr float kFoot = 0.15f, kLeans = 0.8f;  // half a tuft's; how much it leans on a slope

// ---- how far behind the line that writes it
constexpr float kLine = 0.07f;               // how thick that is
constexpr float kLineStays = 5;              // then the ink begins to run down
constexpr float kRunsDown = 14;              // and has come to the bottom so much later
constexpr float kStandsUp = 2, kStands = 3;  // the grass begins to, and does so much later
constexpr float kStretches = 0.5f;           // beyond its height, on its way

}  // namespace

void Earth::Shape(const Sheet& sheet) {
  random_.seed(static_cast<unsigned>(sheet.left * 64 + sheet.top(sheet.left) * 4096));
  Tear(sheet);
  Grow(sheet);
  Bury(sheet);
  // Pictures of one page go out together, and nobody sees which blade stands before which.
  std::stable_sort(stamps_.begin(), stamps_.end(), [](const Stamp& a, const Stamp& b) {
    return std::less()(a.picture->patch().page, b.picture->patch().page);
  });
}

Bounds Earth::bounds() const {
  Bounds all = Bounds::Empty();
  for (float x : {area_.min.x, area_.max.x})
    for (float y : {area_.min.y, area_.max.y}) all.Include(transform().ToWorld({x, y, 0}));
  return all;
}

void Earth::Draw(Batch& batch) {
  static std::vector<Batch::Corner> placed;
  vec3 at = transform().position();
  placed = corners_;
  if (!written())
    for (size_t i = 0; i < placed.size(); ++i) {
      vec3 edge = corners_[i % columns_].position, &corner = placed[i].position;
      float behind = WrittenBehind(edge.x + at.x), deep = edge.y - corner.y;
      float run = Clamp01((behind - kLineStays) / kRunsDown);
      float line = deep > kLine ? kLine / deep * Clamp01(behind) : 0;
      corner = Lerp(edge, corner, std::max(run * run * run, line));
    }
  vec2 x = Rotate({1, 0}, transform().angle()), y = Rotate({0, 1}, transform().angle());
  auto turned = [&](vec2 way) { return x * way.x + y * way.y; };
  for (Batch::Corner& corner : placed) corner.position = at + vec3(turned(corner.position), 0);
  batch.Triangles(nullptr, placed.data(), static_cast<int>(placed.size()), triangles_.data(),
                  static_cast<int>(triangles_.size()), true);
  for (const Stamp& stamp : stamps_) {
    float up = 1;
    if (!written()) {
      float begins = stamp.buried ? kLineStays + kRunsDown : kStandsUp;
      up = Clamp01((WrittenBehind(stamp.foot.x + at.x) - begins) / kStands);
      up *= 1 + kStretches * (1 - up);
    }
    if (up > 0)
      batch.Quad(stamp.picture.get(), at + vec3(turned(Lerp(stamp.foot, stamp.center, up)), 0),
                 turned(stamp.right) * std::min(up, 1.0f), turned(stamp.up) * up, stamp.color,
                 true);
  }
}

// ---- its shape

float Earth::Any(float least, float most) {
  return std::uniform_real_distribution<float>(least, most)(random_);
}
int Earth::Any(int count) { return std::uniform_int_distribution<int>(0, count - 1)(random_); }

// A row of corners below the one before it.
void Earth::AddRow(const std::vector<vec2>& row) {
  int before = static_cast<int>(corners_.size()) - static_cast<int>(row.size());
  for (const vec2& corner : row) {
    corners_.push_back({vec3(corner, 0), vec2(0.5f), kInk});
    area_.Include(corner);
  }
  for (int i = 0; before >= 0 && i + 1 < std::ssize(row); ++i) {
    int above = before + i, below = above + static_cast<int>(row.size());
    triangles_.insert(triangles_.end(), {above, above + 1, below, below, above + 1, below + 1});
  }
}

void Earth::Tear(const Sheet& sheet) {
  int columns = std::max(2, static_cast<int>((sheet.right - sheet.left) / sheet.grain));
  columns_ = columns + 1;
  // `depth` goes from 0, the edge, to 1, the bottom.
  auto row = [&](float left, float right, float depth, float turf) {
    std::vector<vec2> corners;
    for (int i = 0; i <= columns; ++i) {
      bool end = i == 0 || i == columns;
      float x = Lerp(left, right, static_cast<float>(i) / static_cast<float>(columns));
      float edge = sheet.top(std::clamp(x, sheet.left, sheet.right));
      corners.emplace_back(x, Lerp(edge, sheet.bottom, depth) + (end ? 0 : Any(0.0f, turf)));
    }
    AddRow(corners);
  };
  row(sheet.left, sheet.right, 0, kTurf);
  float top = sheet.top(sheet.left), deep = top - sheet.bottom;
  for (float height = top; height > sheet.bottom;) {
    height = std::max(height - Any(0.6f, 1.4f) * kLayer, sheet.bottom);
    float left = height < sheet.left_neighbour ? kSeam : -Any(0.0f, kTorn);
    float right = height < sheet.right_neighbour ? kSeam : -Any(0.0f, kTorn);
    row(sheet.left - left, sheet.right + right, (top - height) / deep, 0);
  }
}

void Earth::Grow(const Sheet& sheet) {
  for (float x = sheet.left + Any(0.2f, 1.0f); x < sheet.right - 0.2f; x += Any(0.25f, 2.4f)) {
    float top = sheet.top(x);
    bool curl = Any(9) == 0;
    std::string name =
        curl ? Log::Join("earth/curl_", Any(kCurls)) : Log::Join("earth/grass_", Any(kGrasses));
    float size = Any(0.7f, 1.25f);
    float slope =
        glm::degrees(std::atan((sheet.top(x + kFoot) - sheet.top(x - kFoot)) / (2 * kFoot)));
    Put(name, {x, top}, {Any(2) == 0 ? size : -size, size}, slope * kLeans + Any(-5.0f, 5.0f), 1);
    if (Any(3) == 0)
      Put(Log::Join("earth/root_", Any(kRoots)), {x, top - 0.1f}, vec2(Any(0.8f, 1.6f)), 0,
          Any(0.35f, 0.8f));
  }
}

// Old letters and layers of paper, the deeper the more.
void Earth::Bury(const Sheet& sheet) {
  float deep = sheet.top(sheet.left) - sheet.bottom - 1;
  for (float down = 1.9f; down < deep; down += 2.1f)
    for (float x = sheet.left + Any(0.6f, 2.4f); x < sheet.right - 0.7f; x += Any(1.9f, 3.6f)) {
      vec2 place{x, sheet.top(x) - down + Any(-0.5f, 0.5f)};
      if (Any(5) == 0)
        Put(Log::Join("earth/layer_", Any(kLayers)), place, vec2(Any(0.6f, 0.9f), 1),
            Any(-4.0f, 4.0f), 0.8f);
      else
        Put(Log::Join("earth/letter_", Any(kLetters)), place, vec2(Any(0.8f, 1.3f)),
            Any(-40.0f, 40.0f), Any(0.55f, 1.0f));
    }
}

void Earth::Put(const std::string& name, vec2 place, vec2 scale, float angle, float strength) {
  Loaded<Sprite> picture = Load<Sprite>(name);
  if (!picture) return;
  vec2 half = picture->size() * 0.5f * scale, middle = picture->bounds().center() * scale;
  vec2 x = Rotate({1, 0}, angle), y = Rotate({0, 1}, angle);
  Stamp stamp{picture, place, place + x * middle.x + y * middle.y, x * half.x, y * half.y, Color()};
  stamp.buried = strength < 1;
  stamp.color.a = strength;
  vec2 reach = abs(stamp.right) + abs(stamp.up);
  area_.Include(stamp.center - reach);
  area_.Include(stamp.center + reach);
  stamps_.push_back(std::move(stamp));
}
