// The ground of a segment gives what he walks on, and its picture: level floors, or hills. Its kind
// is a file of content/grounds.
#include "engine/animation/clip.h"
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/environment/danger.h"
#include "game/land/earth.h"
#include "game/play/how_he_moves.h"
#include "game/play/world.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kPiece = 20;  // units: the widest that is drawn as one

// Ground that is made of boxes.
class Floor : public Component {
 public:
  Loaded<GroundKind> kind;  // none: a meadow

  void Create() override {
    if (!kind) kind = Load<GroundKind>("meadow");
  }

 protected:
  void MakeBox(const GroundKind& of, vec2 place, float angle, vec2 offset, vec2 size,
               float friction) {
    Ref<Object> floor = MakeObject("floor", &object());
    floor->SetTag(of.tag);
    floor->SetLayer(World::ground);
    floor->transform().SetLocalPosition(vec3(place, 0));
    floor->transform().SetLocalAngle(angle);
    BoxCollider& box = floor->Add<BoxCollider>();
    box.SetOffset(offset);
    box.SetSize(size);
    box.SetFriction(friction);
    SoundMaterial& material = floor->Add<SoundMaterial>();
    material.steps = of.steps;
    material.landings = of.landings;
    material.dust = of.dust;
  }

  // In pieces, of which only those in sight are drawn.
  void Draw(const Earth::Sheet& whole) {
    int pieces = static_cast<int>(std::ceil((whole.right - whole.left) / kPiece));
    for (int k = 0; k < pieces; ++k) {
      auto cut = [&](int piece) {
        return Lerp(whole.left, whole.right,
                    static_cast<float>(piece) / static_cast<float>(pieces));
      };
      Earth::Sheet sheet = whole;
      sheet.left = cut(k);
      sheet.right = cut(k + 1);
      if (k > 0) sheet.left_neighbour = whole.top(sheet.left), sheet.begins = false;
      if (k + 1 < pieces) sheet.right_neighbour = whole.top(sheet.right);
      Ref<Object> earth = MakeObject("earth", &object());
      earth->transform().SetLocalPosition(vec3(0));
      Earth& picture = earth->Add<Earth>();
      picture.sortingLayer = "Floor";
      picture.Shape(sheet);
    }
  }

  BOOST_DESCRIBE_CLASS(Floor, (Component), (kind), (), ())
};

class Ground : public Floor {
 public:
  struct Stretch {
    float from = 0, to = 0;
    Loaded<GroundKind> kind;
    BOOST_DESCRIBE_CLASS(Stretch, (), (from, to, kind), (), ())
  };

  float from = 0;                  // where the first begins
  std::vector<vec2> floors;        // where each ends, and how high it is; the next begins there
  std::vector<Stretch> stretches;  // of another kind, from left to right
  std::vector<vec2> bare;          // from here to there nothing tall hides what stands before it
  bool abyss = false;              // behind it there is nothing, and its side is torn far down

  void Create() override {
    Floor::Create();
    std::vector<Level> levels = Levels();
    float bottom = 0;
    for (const vec2& floor : floors) bottom = std::min(bottom, floor.y - Earth::kDepth);
    for (size_t i = 0; i < levels.size(); ++i) {
      const auto& [left, right, top, of] = levels[i];
      vec2 size{right - left, top - bottom};
      MakeBox(*of, {left, bottom}, 0, size * 0.5f, size, kFriction);
      Earth::Sheet sheet{of, left, right, bottom, [top = top](float) { return top; }};
      sheet.begins = i == 0;
      sheet.bare = bare;
      sheet.left_neighbour = i == 0 ? top : levels[i - 1].top;
      sheet.right_neighbour = i + 1 == levels.size() ? Beyond(top) : levels[i + 1].top;
      if (i > 0) sheet.borders.push_back({levels[i - 1].kind, sheet.left});
      if (i + 1 < levels.size()) sheet.borders.push_back({levels[i + 1].kind, sheet.right});
      Draw(sheet);
    }
  }

  void Check(Proof& proof) override {
    float left = from;
    for (const vec2& floor : floors) {
      proof.Expect(
          floor.x > left, "floors",
          Log::Join("each end further right than the last, found ", floor.x, " after ", left));
      left = floor.x;
    }
    for (size_t i = 0; i < floors.size(); ++i) CheckPit(i, proof);
    float ended = from;
    for (const Stretch& stretch : stretches) {
      proof.Expect(stretch.from >= ended && stretch.to > stretch.from, "stretches",
                   Log::Join("each behind the last, found ", stretch.from, " to ", stretch.to));
      ended = stretch.to;
    }
  }

 private:
  static constexpr float kFriction = 0.05f;
  static constexpr float kStandsOn = 1.5f;  // units above the bottom: higher is out of his reach

  // Who falls in there has to come out, or to die.
  void CheckPit(size_t bottom, Proof& proof) const {
    float height = floors[bottom].y;
    size_t first = bottom, last = bottom;
    auto wall = [&](size_t from, size_t to) {
      return floors[to].y - floors[from].y > HowHeMoves::Get().jumpHeight;
    };
    while (first > 0 && !wall(first, first - 1)) --first;
    while (last + 1 < floors.size() && !wall(last, last + 1)) ++last;
    if (first == 0 || last + 1 == floors.size()) return;
    for (size_t i = first; i <= last; ++i) height = std::min(height, floors[i].y);
    float rim = std::min(floors[first - 1].y, floors[last + 1].y);
    vec2 low(transform().ToWorld({floors[first - 1].x, height, 0}));
    vec2 high(transform().ToWorld({floors[last].x, std::min(rim, height + kStandsOn), 0}));
    proof.Expect(HasWayOut({low, high}), "floors",
                 Log::Join("a ladder or another way out of the pit that ends at ", floors[last].x));
  }
  // Whatever stands on its bottom can be a step, a ladder, a lift or the death of him.
  bool HasWayOut(const Bounds& pit) const {
    Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
    if (!segment) return true;
    for (const Ref<Collider>& shape :
         segment->object().GetAllBelow<Collider>(Include::Everything)) {
      const std::string& tag = shape->object().tag();
      constexpr std::string_view kWaysOut[] = {"ladder", "rope", "water", "cliff_hanger"};
      bool helps = shape->object().layer() == World::ground || tag == World::movingGroundTag ||
                   Danger::Of(shape->object()) || tag.ends_with("_death") ||
                   std::find(std::begin(kWaysOut), std::end(kWaysOut), tag) != std::end(kWaysOut);
      if (helps && shape->object().parent().get() != &object() && pit.Overlaps(shape->bounds()))
        return true;
    }
    return false;
  }

  struct Level {
    float left, right, top;
    Loaded<GroundKind> kind;
  };
  // The floors, cut where another kind begins.
  std::vector<Level> Levels() const {
    std::vector<Level> levels;
    float left = from;
    auto add = [&](float right, float top, const Loaded<GroundKind>& of) {
      if (right > left) levels.push_back({left, right, top, of});
      left = std::max(left, right);
    };
    for (const vec2& floor : floors) {
      for (const Stretch& stretch : stretches) {
        add(std::min(stretch.from, floor.x), floor.y, kind);
        add(std::min(stretch.to, floor.x), floor.y, stretch.kind);
      }
      add(floor.x, floor.y, kind);
    }
    return levels;
  }

  // Where this ground ends, the next segment's begins.
  float Beyond(float top) const {
    if (abyss) return -INFINITY;
    Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
    return segment ? segment->exit.y : top;
  }

  BOOST_DESCRIBE_CLASS(Ground, (Floor), (from, floors, stretches, bare, abyss), (), ())
};

// What is round rolls on it.
class Hill : public Floor {
 public:
  std::vector<vec2> line;   // runs smoothly through these places, from left to right
  Loaded<GroundKind> into;  // what lies beyond its ends, if that is paler: no joint shows

  void Check(Proof& proof) override {
    proof.Expect(line.size() > 1, "line", "at least two places");
    for (size_t i = 1; i < line.size(); ++i)
      proof.Expect(line[i].x > line[i - 1].x, "line",
                   Log::Join("each place further right than the last, found ", line[i].x, " after ",
                             line[i - 1].x));
  }

  void Create() override {
    Floor::Create();
    if (line.size() < 2) return;
    Curve top{};
    float bottom = line.front().y;
    for (const vec2& place : line) {
      top.keys.push_back({place.x, place.y});
      bottom = std::min(bottom, place.y);
    }
    top.Smooth(false);
    float left = line.front().x, right = line.back().x;
    bottom -= Earth::kDepth;
    int steps = static_cast<int>(std::ceil((right - left) / kStep));
    auto corner = [&](int i) {
      float x = Lerp(left, right, static_cast<float>(i) / static_cast<float>(steps));
      return vec2(x, top.At(x));
    };
    for (int i = 0; i < steps; ++i)
      MakePiece(corner(i - 1), corner(i), corner(i + 1), corner(i + 2));
    for (const vec2& end : {line.front(), line.back()}) {
      vec2 size{kThick, end.y - bottom};
      float inwards = end == line.front() ? 0.5f : -0.5f;
      MakeBox(*kind, end, 0, {inwards * kThick, -size.y / 2}, size, kFriction);
    }
    Earth::Sheet sheet{kind, left, right, bottom, [top](float x) { return top.At(x); }};
    sheet.left_neighbour = line.front().y;
    sheet.right_neighbour = line.back().y;
    sheet.grain = kGrain;
    if (into) sheet.borders = {{into, left, kTurns, 1}, {into, right, kTurns, 1}};
    Draw(sheet);
  }

 private:
  static constexpr float kFriction = 0.6f;
  static constexpr float kStep = 0.5f;   // units that are one box: coarser, and round things jump
  static constexpr float kThick = 0.3f;  // units, of these boxes
  static constexpr float kGrain = 0.2f;  // units between two corners of its picture
  static constexpr float kTurns = 16;    // units in which its ink turns into that beyond

  // In a hollow neighbours reach below each other: what rolls through would bump into their ends.
  void MakePiece(vec2 before, vec2 a, vec2 b, vec2 after) {
    auto rise = [](vec2 from, vec2 to) { return (to.y - from.y) / std::max(to.x - from.x, 0.01f); };
    float steep = rise(a, b), length = glm::distance(a, b);
    float left = rise(before, a) < steep ? kStep : 0, right = steep < rise(b, after) ? kStep : 0;
    MakeBox(*kind, a, glm::degrees(std::atan(steep)), {(length + right - left) / 2, -kThick / 2},
            {length + left + right, kThick}, kFriction);
  }

  BOOST_DESCRIBE_CLASS(Hill, (Floor), (line, into), (), ())
};

COMPONENTS(Floor, Ground, Hill);

}  // namespace
