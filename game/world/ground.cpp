// The ground of a segment: one line of floors gives what he walks on, and its picture.
#include <random>

#include "engine/graphics/renderer.h"
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "game/world/world.h"

namespace {

constexpr float kFriction = 0.05f;
constexpr float kDepth = 16;                // below the lowest floor
constexpr float kPiece = 20;                // the widest that is drawn as one
constexpr float kTurf = 0.12f;              // how high the edge lives above the ground
constexpr float kLayer = 0.8f;              // between two corners of a torn side
constexpr float kTorn = 0.35f;              // how far these stand out
constexpr float kSeam = 0.6f;               // that neighbours share, so that none shows
constexpr Color kInk{0.7f, 0.7f, 0.7f, 1};  // black by daylight: see letters in content/art

constexpr int kGrasses = 6, kCurls = 3, kRoots = 3, kLetters = 20, kLayers = 2;  // pictures of each

// Ink-black earth with a living edge.
class Earth : public Renderer {
 public:
  struct Sheet {  // one floor's, or a piece of it
    float left = 0, right = 0, top = 0, bottom = 0;
    float left_neighbour = 0, right_neighbour = 0;  // how high they are
  };

  void Shape(const Sheet& sheet) {
    random_.seed(static_cast<unsigned>(sheet.left * 64 + sheet.top * 4096));
    Tear(sheet);
    Grow(sheet);
    Bury(sheet);
  }

  Bounds bounds() const override {
    vec2 at(transform().position());
    return {at + area_.min, at + area_.max};
  }

  void Draw(Batch& batch) override {
    static std::vector<Batch::Corner> placed;
    vec3 at = transform().position();
    placed = corners_;
    for (Batch::Corner& corner : placed) corner.position += at;
    batch.Triangles(nullptr, placed.data(), static_cast<int>(placed.size()), triangles_.data(),
                    static_cast<int>(triangles_.size()), true);
    for (const Stamp& stamp : stamps_)
      batch.Quad(stamp.picture.get(), at + vec3(stamp.center, 0), stamp.right, stamp.up,
                 stamp.color, true);
  }

 private:
  struct Stamp {
    Loaded<Sprite> picture;
    vec2 center, right, up;
    Color color;
  };

  float Any(float least, float most) {
    return std::uniform_real_distribution<float>(least, most)(random_);
  }
  int Any(int count) { return std::uniform_int_distribution<int>(0, count - 1)(random_); }

  // A row of corners below the one before it.
  void AddRow(const std::vector<vec2>& row) {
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

  void Tear(const Sheet& sheet) {
    int columns = std::max(2, static_cast<int>((sheet.right - sheet.left) / 0.4f));
    auto row = [&](float left, float right, float height, float turf) {
      std::vector<vec2> corners;
      for (int i = 0; i <= columns; ++i) {
        bool end = i == 0 || i == columns;
        corners.emplace_back(Lerp(left, right, static_cast<float>(i) / static_cast<float>(columns)),
                             height + (end ? 0 : Any(0.0f, turf)));
      }
      AddRow(corners);
    };
    row(sheet.left, sheet.right, sheet.top, kTurf);
    for (float height = sheet.top; height > sheet.bottom;) {
      height = std::max(height - Any(0.6f, 1.4f) * kLayer, sheet.bottom);
      float left = height < sheet.left_neighbour ? kSeam : Any(0.0f, kTorn);
      float right = height < sheet.right_neighbour ? kSeam : Any(0.0f, kTorn);
      row(sheet.left - left, sheet.right + right, height, 0);
    }
  }

  void Grow(const Sheet& sheet) {
    for (float x = sheet.left + Any(0.2f, 1.0f); x < sheet.right - 0.2f; x += Any(0.25f, 2.4f)) {
      bool curl = Any(9) == 0;
      std::string name =
          curl ? Log::Join("earth/curl_", Any(kCurls)) : Log::Join("earth/grass_", Any(kGrasses));
      float size = Any(0.7f, 1.25f);
      Put(name, {x, sheet.top}, {Any(2) == 0 ? size : -size, size}, Any(-5.0f, 5.0f), 1);
      if (Any(3) == 0)
        Put(Log::Join("earth/root_", Any(kRoots)), {x, sheet.top - 0.1f}, vec2(Any(0.8f, 1.6f)), 0,
            Any(0.35f, 0.8f));
    }
  }

  // Old letters and layers of paper, the deeper the more.
  void Bury(const Sheet& sheet) {
    for (float y = sheet.top - 1.9f; y > sheet.bottom + 1; y -= 2.1f)
      for (float x = sheet.left + Any(0.6f, 2.4f); x < sheet.right - 0.7f; x += Any(1.9f, 3.6f)) {
        vec2 place{x, y + Any(-0.5f, 0.5f)};
        if (Any(5) == 0)
          Put(Log::Join("earth/layer_", Any(kLayers)), place, vec2(Any(0.6f, 0.9f), 1),
              Any(-4.0f, 4.0f), 0.8f);
        else
          Put(Log::Join("earth/letter_", Any(kLetters)), place, vec2(Any(0.8f, 1.3f)),
              Any(-40.0f, 40.0f), Any(0.55f, 1.0f));
      }
  }

  void Put(const std::string& name, vec2 place, vec2 scale, float angle, float strength) {
    Loaded<Sprite> picture = Load<Sprite>(name);
    if (!picture) return;
    vec2 half = picture->size() * 0.5f * scale, middle = picture->bounds().center() * scale;
    vec2 x = Rotate({1, 0}, angle), y = Rotate({0, 1}, angle);
    Stamp stamp{picture, place + x * middle.x + y * middle.y, x * half.x, y * half.y, Color()};
    stamp.color.a = strength;
    vec2 reach = abs(stamp.right) + abs(stamp.up);
    area_.Include(stamp.center - reach);
    area_.Include(stamp.center + reach);
    stamps_.push_back(std::move(stamp));
  }

  std::minstd_rand random_;  // the same ground every time
  std::vector<Batch::Corner> corners_;
  std::vector<int> triangles_;
  std::vector<Stamp> stamps_;
  Bounds area_ = Bounds::Empty();

  BOOST_DESCRIBE_CLASS(Earth, (Renderer), (), (), ())
};

class Ground : public Component {
 public:
  float from = 0;            // where the first begins
  std::vector<vec2> floors;  // where each ends, and how high it is; the next begins there

  void Create() override {
    float bottom = 0, left = from;
    for (const vec2& floor : floors) bottom = std::min(bottom, floor.y - kDepth);
    for (size_t i = 0; i < floors.size(); ++i) {
      float top = floors[i].y, right = floors[i].x;
      MakeFloor({left, bottom}, {right, top});
      float before = i == 0 ? top : floors[i - 1].y;
      float after = i + 1 == floors.size() ? top : floors[i + 1].y;
      int pieces = static_cast<int>(std::ceil((right - left) / kPiece));
      for (int k = 0; k < pieces; ++k) {
        auto cut = [&](int piece) {
          return Lerp(left, right, static_cast<float>(piece) / static_cast<float>(pieces));
        };
        Ref<Object> earth = MakeObject("earth", &object());
        earth->transform().SetLocalPosition(vec3(0));
        Earth& picture = earth->Add<Earth>();
        picture.sortingLayer = "Floor";
        picture.Shape({cut(k), cut(k + 1), top, bottom, k == 0 ? before : top,
                       k + 1 == pieces ? after : top});
      }
      left = right;
    }
  }

 private:
  void MakeFloor(vec2 low, vec2 high) {
    Ref<Object> floor = MakeObject("floor", &object());
    floor->SetTag(World::groundTag);
    floor->SetLayer(World::ground);
    floor->transform().SetLocalPosition(vec3(low, 0));
    BoxCollider& box = floor->Add<BoxCollider>();
    box.SetOffset((high - low) * 0.5f);
    box.SetSize(high - low);
    box.SetFriction(kFriction);
  }

  BOOST_DESCRIBE_CLASS(Ground, (Component), (from, floors), (), ())
};

COMPONENTS(Earth, Ground);

}  // namespace
