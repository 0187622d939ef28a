/*
 * Draws the segment that is played as one large picture: photos of it side by side, then a ruler,
 * the outlines of its colliders and the names of what stands there. SaveMap makes a Map, has it
 * drawn and saves it. The area is worked out once, from the exit and the things of the segment,
 * and Place turns its units into pixels of the sheet for every later step. Photos come first,
 * since whatever is drawn later lies on top. The photos borrow the main camera and give it back as
 * it was.
 */
#include "tools/filming/map.h"

#include <algorithm>

#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/world/world_triggers.h"
#include "tools/filming/sheet.h"

namespace {

// A unit is 22 pixels wide, so a full tile is a photo of 1320 pixels. The margin has to hold the
// marks and numbers of the ruler.
constexpr int kUnit = 22, kTile = 60, kMargin = 44;                   // pixels, units, pixels
constexpr float kBeside = 5, kBelow = 6, kAbove = 11, kHighest = 48;  // units
constexpr Color kPaper{0.93f, 0.88f, 0.76f, 1}, kSolid{0.85f, 0.3f, 0.1f, 0.9f},
    kNotices{0.1f, 0.35f, 0.8f, 0.8f}, kRuler{0, 0, 0, 0.12f};

// What goes along with the camera would lie across the map.
class WithoutAir {
 public:
  // Remembers just those it switched off itself; what was off before must not come on when this
  // ends.
  WithoutAir() {
    for (const Ref<Renderer>& one : FindAll<Renderer>()) {
      const std::string& layer = one->sortingLayer.name();
      bool air = layer == "Paper" || layer == "Background" || layer == "Overlay";
      if (!air || !one->enabled()) continue;
      one->SetEnabled(false);
      air_.push_back(one);
    }
  }
  ~WithoutAir() {
    for (const Ref<Renderer>& one : air_) one->SetEnabled(true);
  }

 private:
  std::vector<Ref<Renderer>> air_;
};

class Map {
 public:
  explicit Map(const WorldTriggers& segment)
      : segment_(segment),
        area_(AreaOf(segment)),
        sheet_(Pixels(area_.size().x) + 2 * kMargin, Pixels(area_.size().y) + 2 * kMargin,
               {0.97f, 0.95f, 0.9f, 1}) {}

  // The order is that of the layers: photos would cover everything else, and names have to stay
  // readable above outlines.
  void Draw() {
    Photographs();
    Ruler();
    for (const Ref<Collider>& shape : segment_.object().GetAllBelow<Collider>()) Outline(*shape);
    for (const SegmentThing& thing : segment_.things) {
      if (!thing.object) continue;
      std::string name = thing.object->name();
      // "tree(Clone)" becomes "tree"; a name without the ending stays whole, as find then gives
      // npos.
      name = name.substr(0, name.find("(Clone)"));
      // A letter to which the segment gives no name of its own is shown as the letter it is.
      if (Ref<Letter> letter = thing.object->GetBelow<Letter>(); letter && thing.name.empty())
        name = letter->thisLetter;
      if (!thing.words.empty()) name += " (" + thing.words + ")";
      Name(name, segment_.transform().ToWorld(thing.position), {0.7f, 0.1f, 0.05f, 1});
    }
    // Parts of the segment itself, in blue: direct children with a collider. Those listed among
    // the things have been named in red above and would get a second label here.
    for (const Object* child : segment_.object().children()) {
      Ref<Collider> shape = child->GetBelow<Collider>();
      bool thing = std::any_of(segment_.things.begin(), segment_.things.end(),
                               [&](const SegmentThing& one) { return one.object.get() == child; });
      if (shape && !thing && child->name() != "ground")
        Name(child->name(), child->transform().position(), {0.05f, 0.2f, 0.55f, 1});
    }
  }
  void Save(const std::string& file) const { sheet_.Save(file); }

 private:
  // Cuts off fractions of a pixel. The sheet and the photos both use it, so their sizes are
  // rounded alike.
  static int Pixels(float units) { return static_cast<int>(units * kUnit); }
  // Starts with the box between the origin and the exit and widens it for each thing. With the
  // exit at (100, 4) and things no higher or lower than that, the area runs from (-5, -6) to (105,
  // 15): 110 by 21 units, a sheet of 2508 by 550 pixels with its margins.
  static Bounds AreaOf(const WorldTriggers& segment) {
    Bounds area{glm::min(vec2(0), segment.exit), glm::max(vec2(0), segment.exit)};
    for (const SegmentThing& thing : segment.things) {
      vec2 place(thing.position);
      place.x = std::clamp(place.x, 0.0f, segment.exit.x);  // some reaches into its neighbours
      area.min = glm::min(area.min, place);
      area.max = glm::max(area.max, place);
    }
    area = {area.min - vec2(kBeside, kBelow), area.max + vec2(kBeside, kAbove)};
    // What is too high loses its top, not its bottom: 48 units are 1056 pixels.
    area.max.y = std::min(area.max.y, area.min.y + kHighest);
    return area;
  }

  // Units grow upwards and pixels downwards, so y is measured from the top of the area. If that
  // begins at x = -5 and ends at y = 15, the origin lands on pixel (154, 374).
  vec2 Place(vec2 local) const {
    return vec2(kMargin) + vec2(local.x - area_.min.x, area_.max.y - local.y) * vec2(kUnit);
  }
  vec2 PlaceInWorld(vec2 world) const {
    return Place(segment_.transform().ToLocal(vec3(world, 0)));
  }

  void Photographs() {
    WithoutAir without_air;
    Ref<Camera> eye = Camera::Main();
    // Paper takes the place of the camera's own background, which is put back after the last tile.
    Color background = std::exchange(eye->background, kPaper);
    float height = area_.size().y;
    // Tiles of 60 units, the last one narrower: 110 units make one of 60 and one of 50.
    for (float left = area_.min.x; left < area_.max.x; left += kTile) {
      float width = std::min<float>(kTile, area_.max.x - left);
      vec3 middle = segment_.transform().ToWorld({left + width / 2, area_.center().y, 0});
      // Height and width are both 22 pixels to the unit, so neighbouring tiles fit together and
      // Put copies them without scaling.
      Photo photo = Photograph(middle, height / 2, Pixels(width), Pixels(height));
      vec2 corner = Place({left, area_.max.y});
      sheet_.Put(photo, static_cast<int>(corner.x), static_cast<int>(corner.y), photo.width,
                 photo.height);
    }
    eye->background = background;
  }

  // In the segment's own coordinates, as its file has them.
  void Ruler() {
    // Marks are 14 pixels long at tens, 9 at other fives and 4 elsewhere. Fives also get a number
    // and a faint line across the map. This works below zero too, as the remainder of -10 is still
    // 0.
    auto mark = [&](int at, bool across) {
      int length = at % 10 == 0 ? 14 : at % 5 == 0 ? 9 : 4;
      vec2 place = Place(across ? vec2(at, area_.max.y) : vec2(area_.min.x, at));
      int x = static_cast<int>(place.x), y = static_cast<int>(place.y),
          end = sheet_.height() - kMargin;
      std::string number = at % 5 == 0 ? std::to_string(at) : "";
      if (across) {
        sheet_.Fill(x, y - length, 1, length, {0, 0, 0, 1});
        sheet_.Fill(x, end, 1, length, {0, 0, 0, 1});
        if (at % 5 == 0) sheet_.Fill(x, y, 1, end - y, kRuler);
        for (int line : {2, end + 13}) sheet_.Write(number, x - 9, line, 19, {0, 0, 0, 1});
      } else {
        sheet_.Fill(x - length, y, length, 1, {0, 0, 0, 1});
        if (at % 5 == 0) sheet_.Fill(x, y, sheet_.width() - 2 * kMargin, 1, kRuler);
        sheet_.Write(number, 3, y - 14, 19, {0, 0, 0, 1});
      }
    };
    // Begins at the first whole unit inside the area: from -5.3 that is -5.
    for (int x = static_cast<int>(std::ceil(area_.min.x)); x <= area_.max.x; ++x) mark(x, true);
    for (int y = static_cast<int>(std::ceil(area_.min.y)); y <= area_.max.y; ++y) mark(y, false);
  }

  // Boxes and circles are turned into corners in the world, then joined. Another kind of collider
  // leaves the list empty, and nothing is drawn for it.
  void Outline(const Collider& shape) {
    const Color& color = shape.trigger ? kNotices : kSolid;
    auto draw = [&](const std::vector<vec2>& corners) {
      for (size_t i = 0; i < corners.size(); ++i) {
        // The remainder leads from the last corner back to the first and closes the shape.
        vec2 from = PlaceInWorld(corners[i]), to = PlaceInWorld(corners[(i + 1) % corners.size()]);
        // Drawn twice, one pixel apart, for a thicker line.
        for (int width : {0, 1}) Line(from + vec2(width), to + vec2(width), color);
      }
    };
    std::vector<vec2> corners;
    auto add = [&](vec2 local) {
      // The offset is added before the transform, so it turns and scales along with the shape.
      corners.push_back(shape.transform().ToWorld(vec3(shape.offset + local, 0)));
    };
    if (auto* box = dynamic_cast<const BoxCollider*>(&shape)) {
      // The corners go around the box; in another order the lines would cross it.
      for (vec2 corner : {vec2(-1, -1), vec2(1, -1), vec2(1, 1), vec2(-1, 1)})
        add(box->size * 0.5f * corner);
    } else if (auto* round = dynamic_cast<const CircleCollider*>(&shape)) {
      constexpr int kCorners = 20;
      // A circle becomes twenty corners, 18 degrees apart.
      for (int i = 0; i < kCorners; ++i) add(Rotate({round->radius, 0}, 360.0f * i / kCorners));
    }
    draw(corners);
  }

  // Only on the map, not on the ruler.
  void Line(vec2 from, vec2 to, const Color& color) {
    vec2 low(kMargin), high = vec2(sheet_.width(), sheet_.height()) - vec2(kMargin + 1);
    // A straight line wholly outside has to be dropped before clamping, which would otherwise lay
    // it along the edge: one at x = 20 would appear at 44.
    if ((from.x == to.x && (from.x < low.x || from.x > high.x)) ||
        (from.y == to.y && (from.y < low.y || from.y > high.y)))
      return;
    sheet_.Line(glm::clamp(from, low, high), glm::clamp(to, low, high), color);
  }

  // Above its place, or above the names that stand there already.
  void Name(const std::string& name, vec2 world, const Color& color) {
    constexpr int kSize = 19, kLine = 23;
    vec2 place = PlaceInWorld(world);
    // The width is estimated at 10 pixels a byte, so "rock" takes 46. The label begins three
    // lines, or 69 pixels, above its place and is pushed inwards at the sides.
    int width = static_cast<int>(name.size()) * 10 + 6,
        x = std::clamp(static_cast<int>(place.x), kMargin, sheet_.width() - kMargin - width),
        y = static_cast<int>(place.y) - 3 * kLine;
    // Labels that merely touch don't count as overlapping. While one is in the way the new one
    // climbs by 11 pixels, but it stops at the top of the sheet even if that is taken.
    auto taken = [&] {
      return std::any_of(names_.begin(), names_.end(), [&](const Bounds& other) {
        return other.min.x < x + width && x < other.max.x && other.min.y < y + kLine &&
               y < other.max.y;
      });
    };
    while (taken() && y > 0) y -= kLine / 2;
    // Kept for the names that follow; the earlier ones never move.
    names_.push_back({{x, y}, {x + width, y + kLine}});
    // A thin stem joins the label to its place, however far it had to climb.
    sheet_.Fill(x, y + kLine, 1, std::max(0, static_cast<int>(place.y) - y - kLine), color);
    sheet_.Fill(x, y, width, kLine, {1, 1, 1, 0.75f});
    sheet_.Write(name, x + 3, y - 2, kSize, color);
  }

  // Only referred to, so the segment has to outlive the map.
  const WorldTriggers& segment_;
  // Has to stay declared before the sheet, whose size is computed from it as the members are
  // built.
  Bounds area_;  // in the segment
  Sheet sheet_;
  std::vector<Bounds> names_;  // on the sheet
};

}  // namespace

// Moves the main camera there, keeping its depth, and sets place and size back before it returns,
// so the game goes on with the view it had.
Photo Photograph(vec2 middle, float half_height, int width, int height) {
  Ref<Camera> eye = Camera::Main();
  vec3 place = eye->transform().position();
  float size = std::exchange(eye->size, half_height);
  eye->transform().SetPosition(vec3(middle, place.z));
  Photo photo = Screen::Photograph(width, height);
  eye->transform().SetPosition(place);
  eye->size = size;
  return photo;
}

void SaveMap(const std::string& file) {
  if (!World::segment) return Log::Error("there is no segment to draw a map of");
  Map map(*World::segment);
  map.Draw();
  map.Save(file);
}
