// Behind the room without an end lies the same room, half as large and twice as often, and behind
// that the same again, up to the horizon. Whatever happens in it happens in all of them.
#include <algorithm>

#include "engine/graphics/axes.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"
#include "game/play/world.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kHorizon = 8.6f;  // units above their floor
constexpr int kRows = 5;          // farther ones are too small to be seen
constexpr float kCurtain = 2;     // who leaves a room fades so far behind its edge
constexpr float kClear = 0.8f;    // the air between two rows
constexpr Color kInk{0.07f, 0.09f, 0.1f, 1};

class EndlessRooms : public Renderer {
 public:
  Ref<Transform> left, right;  // the edges of the room itself
  Color haze;                  // what all of it fades into
  float open = 0;              // so many rows are there; a clip opens and shuts them

  Bounds bounds() const override {
    vec2 half(width() / 2, kHorizon);
    return {middle() - vec2(half.x, 0), middle() + vec2(half.x, 2 * half.y)};
  }

  void Draw(Batch& batch) override {
    if (open <= 0 || !World::segment) return;
    parts_.clear();
    Look(World::segment->object());
    if (World::hero) Look(*World::hero);
    std::sort(parts_.begin(), parts_.end(),
              [](const Part& a, const Part& b) { return a.place < b.place; });
    // Part by part, for those of one page go out together, and the rows hardly ever meet.
    for (const Part& part : parts_)
      for (int row = kRows; row > 0; --row) DrawRow(batch, row, part);
  }

 private:
  struct Part {
    int place;  // from back to front
    const Sprite* sprite;
    vec2 center, right, up;  // seen from the middle of the room's floor
    Color color;
  };

  float width() const { return right->position().x - left->position().x; }
  vec2 middle() const { return {left->position().x + width() / 2, transform().position().y}; }

  // What belongs to the play, and stands between the edges.
  void Look(const Object& thing) {
    if (!thing.active()) return;
    static const int kFirst = SortingLayer("Floor").index(),
                     kLast = SortingLayer("Foreground_Assets").index();
    Ref<SpriteRenderer> picture = thing.Get<SpriteRenderer>();
    if (picture && picture->active() && picture->sprite &&
        picture->sortingLayer.index() >= kFirst && picture->sortingLayer.index() <= kLast)
      Add(*picture);
    for (const Object* child : thing.children()) Look(*child);
  }
  void Add(const SpriteRenderer& picture) {
    Axes axes(picture.transform().pose());
    vec2 center = vec2(axes.At(picture.sprite->bounds().center())) - middle();
    vec2 half = picture.sprite->size() * 0.5f;
    float beyond = std::abs(center.x) - width() / 2;
    Color color = picture.color * picture.materialColor;
    if (picture.lit) color = {kInk.r, kInk.g, kInk.b, color.a};
    color.a *= picture.shown * Clamp01(1 - beyond / kCurtain);
    if (color.a <= 0) return;
    int place = (picture.sortingLayer.index() << 20) + (picture.order << 10);
    parts_.push_back({place + static_cast<int>(parts_.size()), picture.sprite.get(), center,
                      axes.x * half.x, axes.y * half.y, color});
  }

  void DrawRow(Batch& batch, int row, const Part& part) const {
    float shown = Clamp01(open - static_cast<float>(row - 1));
    if (shown <= 0) return;
    float size = std::exp2(static_cast<float>(-row)), far = 1 - kClear * std::sqrt(size);
    Color color = Lerp(part.color, {haze.r, haze.g, haze.b, part.color.a}, far);
    color.a *= shown;
    vec2 at = middle() + vec2((size - 1) * width() / 2, kHorizon * (1 - size)) + part.center * size;
    for (int room = 0; room < 1 << row; ++room, at.x += width() * size)
      batch.Quad(part.sprite->patch(), vec3(at, 0), part.right * size, part.up * size, color);
  }

  std::vector<Part> parts_;  // of the room, as it is now

  BOOST_DESCRIBE_CLASS(EndlessRooms, (Renderer), (left, right, haze, open), (), ())
};

COMPONENTS(EndlessRooms);

}  // namespace
