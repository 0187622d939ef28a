/*
 * Keeps a set of drops falling through the camera's view and draws them as strokes, splashes or
 * hanging marks. Late moves them: it takes the view, eases the pace towards falling or standing,
 * measures some columns of ground anew, tops up the drops and lets them fall. Fall asks a cached
 * column how far down its drop may go; the column is found by the drop's lane, the x at which its
 * slanted path crosses height 0. Draw changes no drop, and leaves out the first `masked` ones.
 */
#include "game/weather/rain.h"

#include "engine/graphics/camera.h"
#include "engine/physics/physics.h"
#include "engine/random.h"
#include "engine/resources/proof.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/environment/water.h"
#include "game/play/world.h"

COMPONENTS(Rain);

namespace {

constexpr float kMargin = 1.5f;          // around what is seen
constexpr float kRoofs = 14;             // so far above the picture there may still be one
constexpr float kColumn = 0.35f;         // how wide it is
constexpr int kLooks = 12;               // at other columns, in a frame
constexpr float kAroundHim = 1.1f;       // to both sides of him all columns are looked at
constexpr float kHisHead = 0.6f;         // is higher than he is hard
constexpr float kStops = 0.17f;          // seconds until it stands
constexpr float kSplash = 0.13f;         // seconds that it takes
constexpr float kOpens = 0.34f;          // how high it gets
constexpr float kHangs = 0.26f;          // size of a mark that stands in the air
constexpr float kTrembles = 5;           // degrees
constexpr vec2 kTouches{0.8f, 1.6f};     // as far from his middle
constexpr float kBetweenChimes = 0.09f;  // seconds
constexpr float kSoftest = 0.35f;        // of them; the loudest is 1

}  // namespace

// ---- how it falls --------------------------------------------------------------------------

void Rain::Late() {
  Look();
  // LaneOf and LookDown divide by velocity.y, so rain that doesn't go downwards isn't moved at
  // all.
  if (seen_.size().x <= 0 || velocity.y >= 0) return;
  float seconds = Time::delta();
  pace_ = MoveTowards(pace_, stands ? 0 : 1, seconds / kStops);
  if (lands) LookAgain();

  // Drops are added here but not taken away: a smaller count later leaves them as they are.
  while (static_cast<int>(drops_.size()) < count) {
    Scatter(drops_.emplace_back());
  }
  // He knocks drops loose only once the pace is exactly 0. A touched one has pace 1 by PaceOf
  // until BeginAbove resets it; then it stands again, above the picture.
  if (pace_ == 0 && lands && World::hero) LetFallAround(World::hero->transform().position());
  for (Drop& drop : drops_) Fall(drop, seconds * PaceOf(drop));
}

void Rain::LetFallAround(vec2 him) {
  for (Drop& drop : drops_) {
    vec2 away = glm::abs(drop.place - him);
    if (drop.touched || drop.landed >= 0 || away.x > kTouches.x || away.y > kTouches.y) continue;
    drop.touched = true;
    Chime();
  }
}

void Rain::Chime() {
  if (chimes.empty() || Time::now() - chimed_ < kBetweenChimes) return;
  chimed_ = Time::now();
  int which = Whim::Int(0, static_cast<int>(chimes.size()));
  object().Get<AudioSource>()->PlayOver(chimes[which], Whim::Real(kSoftest, 1));
}

void Rain::Look() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  seen_ = camera->view();
  seen_.min -= kMargin;
  seen_.max += kMargin;
}

void Rain::Fall(Drop& drop, float seconds) {
  if (drop.landed >= 0) {
    drop.landed += Time::delta();  // also while the others stand
    if (drop.landed > kSplash) BeginAbove(drop);
    return;
  }
  float before = drop.place.y;
  // Size 0.55 falls at 0.91 of the velocity, size 1.45 at 1.09.
  drop.place += velocity * (seconds * (0.8f + 0.2f * drop.size));

  // The camera may have gone on: what it left behind comes in on the other side.
  vec2 room = seen_.size(), away = glm::abs(drop.place - seen_.center());
  // More than a whole view from the centre, as after a jump of the camera, a shift by one width
  // might not bring it back, so it is strewn anew. A smaller lag to the side is wrapped and keeps
  // its height.
  if (away.x > room.x || away.y > room.y) Scatter(drop);
  else if (drop.place.y < seen_.min.y) BeginAbove(drop);
  else if (drop.place.x < seen_.min.x) drop.place.x += room.x;
  else if (drop.place.x > seen_.max.x) drop.place.x -= room.x;

  if (!lands) return;
  const Column& column = ColumnOf(LaneOf(drop.place));
  float floor = column.floor;
  if (drop.place.y > floor) return;
  if (before < floor) return BeginAbove(drop);  // it came from inside of something
  // Back along its path to the floor: at velocity (-3.3, -21), 0.21 too deep gives the factor
  // -0.01, so it moves 0.033 right and 0.21 up.
  drop.place += velocity * ((floor - drop.place.y) / velocity.y);
  drop.landed = 0;
  // Its index tells whether it is drawn; masked drops land too, but don't stir the water.
  bool seen = &drop >= drops_.data() + masked;
  if (column.water && seen) column.water->CatchDrop(drop.place.x);
}

void Rain::Scatter(Drop& drop) {
  BeginAbove(drop);
  drop.place.y = Whim::Real(seen_.min.y, seen_.max.y);
}
// The margin puts the new place at least 1.5 units above the picture, so that no drop appears in
// plain sight.
void Rain::BeginAbove(Drop& drop) {
  drop.place = {Whim::Real(seen_.min.x, seen_.max.x), seen_.max.y + Whim::Real(0, 1)};
  drop.size = Whim::Real(0.55f, 1.45f);
  drop.landed = -1;
  drop.touched = false;
}

// Chime uses the source without asking whether it is there.
void Rain::Check(Proof& proof) {
  proof.Expect(chimes.empty() || object().Get<AudioSource>(), "chimes", "an AudioSource beside it");
}

// ---- where it lands ------------------------------------------------------------------------

Rain::Column& Rain::ColumnOf(float lane) {
  int number = static_cast<int>(std::floor(lane / kColumn));
  // As unsigned, negative numbers find a slot too: -1 goes to 255. Lanes 256 columns apart, 89.6
  // units, share one, and the stored number tells whose floor it holds.
  Column& column = columns_[static_cast<unsigned>(number) % columns_.size()];
  if (column.number != number) {
    column.number = number;
    LookDown(column);
  }
  return column;
}

// One ray down the middle, slanted like the rain, stands for the whole column. It ends at the
// lower edge of the view; if it hits nothing, the floor is -INFINITY and drops fall on until they
// leave the view.
void Rain::LookDown(Column& column) const {
  float slant = velocity.x / velocity.y, top = seen_.max.y + kRoofs;
  float lane = (static_cast<float>(column.number) + 0.5f) * kColumn;
  Layers solid = World::staticGroundLayer;
  if (World::hero) solid = solid | Layers::Only(World::hero->layer());
  float way = (top - seen_.min.y) * glm::length(vec2(slant, 1));
  RayHit hit = Physics::Ray({lane + top * slant, top}, velocity, way, solid);
  column.floor = hit ? hit.point.y : -INFINITY;
  if (hit && World::hero && hit.collider->object().layer() == World::hero->layer())
    column.floor += kHisHead;
  // Water above that point takes the place of the ground, so drops end at its surface.
  column.water = Water2D::Above({lane + column.floor * slant, column.floor});
  if (column.water) column.floor = column.water->SurfaceAt(lane + column.floor * slant);
}

// A round takes several frames: 42 units of lanes are 120 columns, so about 10 frames. looked_ is
// counted from the left end and thus goes along with the camera.
void Rain::LookAgain() {
  float first = LaneOf({seen_.min.x, seen_.max.y}), last = LaneOf({seen_.max.x, seen_.min.y});
  for (int i = 0; i < kLooks; ++i) {
    looked_ = first + looked_ + kColumn < last ? looked_ + kColumn : 0;
    LookDown(ColumnOf(first + looked_));
  }
  if (!World::hero) return;
  // He moves, so the columns around him can't wait for their turn.
  float him = LaneOf(World::hero->transform().position());
  for (float lane = him - kAroundHim; lane < him + kAroundHim; lane += kColumn)
    LookDown(ColumnOf(lane));
}

// ---- how it is drawn -----------------------------------------------------------------------

void Rain::Draw(Batch& batch) {
  corners_.clear();
  triangles_.clear();
  vec2 way = velocity / glm::length(velocity);
  for (size_t i = masked; i < drops_.size(); ++i) {
    const Drop& drop = drops_[i];
    float pace = PaceOf(drop);
    if (drop.landed >= 0) Splash(drop);
    else if (pace > 0)
      Stroke(drop.place - way * (length * drop.size * pace), drop.place, width * drop.size, pace);
    // While the pace changes, both are drawn: the stroke shrinks as the mark grows.
    if (drop.landed < 0 && pace < 1) Hang(batch, drop);
  }
  batch.Triangles(nullptr, corners_.data(), static_cast<int>(corners_.size()), triangles_.data(),
                  static_cast<int>(triangles_.size()));
}

void Rain::Splash(const Drop& drop) {
  // From 0 to 1 while it splashes: the arms grow from 0.3 of their reach to all of it, and the
  // strength sinks to 0.3.
  float open = drop.landed / kSplash;
  vec2 foot = drop.place + vec2(0, kOpens * 0.4f * open);
  for (float side : {-1.0f, 1.0f})
    Stroke(drop.place + vec2(side, 1.2f) * (kOpens * drop.size * (0.3f + 0.7f * open)), foot,
           width * drop.size * 0.8f, 1 - open * 0.7f);
}

void Rain::Hang(Batch& batch, const Drop& drop) {
  if (!mark) return;
  // Size serves as a phase too, so that marks of different sizes don't tremble in step. The
  // remainder keeps the time small enough for a float to hold it finely.
  float own = drop.size * 90, now = static_cast<float>(std::fmod(Time::now(), 1000.0));
  float half = kHangs / 2 * drop.size * (1 - pace_);
  vec2 right = Rotate({half, 0}, kTrembles * trembles * std::sin(now * 9 + own));
  vec2 up = vec2(-right.y, right.x) * (mark->size().y / mark->size().x);
  batch.Quad(mark.get(), vec3(drop.place, transform().position().z), right, up, color);
}

// Drawn as a pen does it: it sets down lightly, and presses at the end.
void Rain::Stroke(vec2 tail, vec2 head, float width, float strength) {
  vec2 way = head - tail;
  // Without a length there is no direction, and the next step would divide by 0.
  if (way == vec2(0)) return;
  vec2 side = vec2(-way.y, way.x) * (width / 2 / glm::length(way));
  vec2 belly = tail + way * 0.82f;
  // Strokes share one array, so the indices start after the corners already there.
  int first = static_cast<int>(corners_.size());
  Color full = color, faint = color;
  full.a *= strength;
  faint.a = 0;
  float z = transform().position().z;
  corners_.push_back({vec3(tail, z), {}, faint});
  corners_.push_back({vec3(belly - side, z), {}, full});
  corners_.push_back({vec3(belly + side, z), {}, full});
  corners_.push_back({vec3(head, z), {}, full});
  for (int corner : {0, 1, 2, 1, 3, 2}) triangles_.push_back(first + corner);
}
