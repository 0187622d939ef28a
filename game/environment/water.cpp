/*
 * Turns uneven frames into swings of equal length. Falls, rain, ripples and the idle wave all end
 * up as speeds of columns; Swing turns these into heights, lets neighbours pull each other along
 * and evens out the level, and after that the pictures and the line are shaped. Create has to size
 * the three rows before anything pushes or asks for a column.
 */
#include "game/environment/water.h"

#include "engine/physics/body_3d.h"
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "engine/resources/limits.h"
#include "engine/resources/proof.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/environment/water_rings.h"
#include "game/play/hero.h"

COMPONENTS(Water2D, WaterPrecedualValues);

const Limits<Water2D> limits{{"width", 0.1, 2000},
                             {"height", 0.1, 2000},
                             {"waterSubdivisions", 0, 4000},
                             {"neighbours", 0, 100}};

namespace {

constexpr float kHeard = 18;  // units from its edge

// ---- its waves
constexpr float kColumnsPerUnit = 2;
constexpr float kSwings = 30;     // a second: another number, and every wave runs differently
constexpr float kMostSwings = 6;  // in a frame: after a longer wait it doesn't catch up

// ---- ripples, which come by themselves
constexpr int kRipples = 9;       // swings from one to the next
constexpr float kRipple = 0.15f;  // how hard it pushes
constexpr float kRippleSize = 0.5f;

// ---- who falls in
constexpr float kBubblesBelow = 0.9f;      // units under the surface they begin
constexpr float kBubblesDrift = 1 / 7.0f;  // of his speed

// ---- rain
constexpr float kDrop = -0.02f;    // how hard a drop pushes
constexpr int kRingOf = 5;         // one of so many drops opens a ring,
constexpr float kDropRing = 0.3f;  // of this size,
constexpr int kBubbleOf = 3;       // and one of so many of those leaves a bubble

std::vector<Water2D*> waters;  // that are there now; there are never many

// Moved before it emits, so that the grains start at the new place.
void LetOut(const Ref<ParticleSystem>& particles, vec3 place, int count) {
  if (!particles) return;
  particles->transform().SetPosition(place);
  particles->Emit(count);
}

}  // namespace

void Water2D::Create() {
  // A width of 18 gives 36 subdivisions, and so 37 columns, one at each edge. At least 1, as
  // SurfaceAt needs two columns to go between.
  if (waterSubdivisions <= 0) waterSubdivisions = std::max(1, Round(width * kColumnsPerUnit));
  for (WaterColumns& layer : layers_) layer.Begin(waterSubdivisions + 1, height / 2);
  may_splash_.assign(columns(), 0);
  CreateTrigger();
  CreateWaterPlanes();
  splash_ = Keep(waterSplash);
  peak_splash_ = Keep(afterPeakwaterSplash);
  bubbles_ = Keep(bubbles);
  rain_splash_ = Keep(rainSplash);
  rain_bubbles_ = Keep(rainBoubbles);
  rings_ = object().GetBelow<WaterRings>();
  if (Ref<AudioSource> voice = object().Get<AudioSource>()) {  // it laps along all of its length
    voice->near = width / 2;
    voice->far = width / 2 + kHeard;
  }
}

void Water2D::Enabled() { waters.push_back(this); }
void Water2D::Disabled() { std::erase(waters, this); }

// Made once, and then only moved to where something happens.
Ref<ParticleSystem> Water2D::Keep(const Loaded<Template>& particles) {
  Ref<Object> made = Instantiate(particles, transform().position());
  if (!made) return nullptr;
  made->SetParent(&object());
  return made->Get<ParticleSystem>();
}

void Water2D::Frame() {
  // Waves go on in a pause, as the paper breathes there.
  late_ = std::min(late_ + Time::real_delta() * kSwings, kMostSwings);
  // Sums of frame times can end a hair under 1; without this such a swing would wait for the next
  // frame.
  constexpr float kRounding = 0.001f;
  // At 0.4, a frame of 0.1 seconds adds 3: three swings run, and 0.4 stays for the next frame.
  for (; late_ >= 1 - kRounding; late_ -= 1) Swing();
  ShapePlanes();
  UpdateSurfaceLinePosition();
  if (drawDebugInfo) DrawDebugInfo();
  // Runs once, in the frame where waterToLow goes from true to false; was_low_ is brought up to
  // date in each frame either way.
  if (std::exchange(was_low_, Hero::waterToLow) && !Hero::waterToLow) Run(NoticeGuestsAnew());
}

void Water2D::Swing() {
  for (int i = 0; i < kLayers; ++i) layers_[i].Swing(Tension[i], Dampening[i]);

  // Has to come before Spread: it compares what a column has fallen by its own swing, not yet what
  // it gave to its neighbours.
  for (int i = 0; i < columns(); ++i)
    for (int layer = 0; may_splash_[i] && layer < kLayers; ++layer)
      if (FallsFromHigh(layers_[layer], i)) SplashParticles(i, layer);

  for (WaterColumns& layer : layers_) {
    layer.Spread(Spread, neighbours);
    layer.Level();
  }
  // In a pause the waves already there go on, but no ripple or idle wave is added.
  if (Time::scale() == 0) return;
  if (++swings_ % kRipples == 1) AplyRecursiveForceToSprings();
  RunIdleWave();
}

bool Water2D::FallsFromHigh(const WaterColumns& layer, int column) const {
  return layer.height(column) > layer.rest() + heightLimitToSplashParticles &&
         layer.height(column) < layer.before(column);
}

void Water2D::RunIdleWave() {
  if (idleFactor <= 0) return;
  auto last = static_cast<float>(columns() - 1);
  idleWaveCounter = MoveTowards(idleWaveCounter, last, idleWavesSpeed / kSwings);
  // At 60 columns a second the counter gains 2 in a swing, and each column it passes is pushed
  // once: 0, 1 and 2 first, then 3 and 4. lastIdleWaveColumn begins at -1 so that column 0 isn't
  // left out.
  for (int column = static_cast<int>(idleWaveCounter); lastIdleWaveColumn < column;)
    MoveSpring(++lastIdleWaveColumn, idleFactor);
  if (idleWaveCounter != last) return;
  idleWaveCounter = 0;
  lastIdleWaveColumn = -1;
}

// It rains hard: only some drops leave more than a dent.
void Water2D::CatchDrop(float x) {
  int column = ColumnNear(x);
  MoveSpring(column, kDrop);
  if (Whim::Int(0, kRingOf) > 0) return;
  LetOut(rain_splash_, TopOf(column), Whim::Int(2, 5));
  if (Whim::Int(0, kBubbleOf) == 0) LetOut(rain_bubbles_, TopOf(column), 1);
  if (rings_) rings_->Open(x, kDropRing);
}

void Water2D::Late() {
  if (setRainParticleLifetime && rainParticleSystem)
    rainParticleSystem->lifetime = rainParticleLifetime;
}

// ---- pushes --------------------------------------------------------------------------------

void Water2D::AplyForceToSprings(vec3 _position, float _speed, float _size, bool _emitParticles) {
  // A speed that isn't a number would pass through Spread to every column and never leave.
  if (!AreNumbers("a push on the water", {_position.x, _position.y, _speed, _size})) return;
  const int hit = ColumnNear(_position.x);
  const std::array<float, kLayers> shares{1, surfaceSmoothIndex[0], surfaceSmoothIndex[1]};
  // The size in columns. 18 units in 36 subdivisions are 0.5 each, so a size of 1.5 gives 3: the
  // column that is hit and two on each side.
  const float reach = _size / (width / static_cast<float>(waterSubdivisions));
  const int count = static_cast<int>(std::clamp(reach, 0.0f, static_cast<float>(columns() - 1)));
  for (int i = 0; i < kLayers; ++i) {
    WaterColumns& layer = layers_[i];
    layer.Push(hit, shares[i] * _speed);
    // The middle adds to the speed it has; its neighbours have theirs replaced. With
    // objectSizeDampening at 1 the nearest get a half of the push, the next a third.
    for (int j = 1; j < count; ++j) {
      float speed = shares[i] * _speed / (static_cast<float>(j + 1) * objectSizeDampening);
      if (hit + j < columns()) layer.SetSpeed(hit + j, speed);
      if (hit - j >= 0) layer.SetSpeed(hit - j, speed);
    }
  }
  // All three bits, 7: each row may splash once at this column.
  may_splash_[hit] = (1 << kLayers) - 1;

  if (_emitParticles) {
    LetOut(splash_, TopOf(hit), Whim::Int(50, 60));
    LetOut(bubbles_, TopOf(hit) - vec3(0, kBubblesBelow, 0), Whim::Int(50, 60));
    // Uses colliderSpeed, which has to be set before the push, as ObJectEnteredWater does. At 7
    // units a second the bubbles drift by 1.
    if (bubbles_)
      for (Particle& bubble : bubbles_->particles())
        bubble.velocity = {colliderSpeed.x * kBubblesDrift, 0};
  }
  if (splashSounds.empty()) return;
  if (Ref<AudioSource> voice = object().Get<AudioSource>())
    voice->PlayOver(splashSounds[Whim::Int(0, static_cast<int>(splashSounds.size()))]);
}

void Water2D::MoveSpring(int _springIndex, float _speed) {
  if (_springIndex < 0 || _springIndex >= columns()) return;
  for (WaterColumns& layer : layers_) layer.Push(_springIndex, _speed);
}

void Water2D::AplyRecursiveForceToSprings() {
  vec3 place = transform().position();
  place.x += Whim::Real(-width / 4, width / 4);
  AplyForceToSprings(place, kRipple, kRippleSize, false);
}

// Each row of columns does it once after a push.
void Water2D::SplashParticles(int _column, int layer) {
  if (!(may_splash_[_column] & (1 << layer))) return;
  may_splash_[_column] &= ~(1 << layer);
  LetOut(peak_splash_, TopOf(_column), Whim::Int(5, 9));
}

// ---- where it stands -----------------------------------------------------------------------

void Water2D::SetHeight(float _newHeight) {
  for (WaterColumns& layer : layers_) layer.SetRest(_newHeight);
  // Measured from the ground at -height / 2, which stays. With height 2 and a new height of 0.5
  // the box is 1.5 high about -0.25, so it goes from -1 to 0.5.
  float size = height / 2 + _newHeight, middle = (_newHeight - height / 2) / 2;
  if (Ref<BoxCollider> box = object().Get<BoxCollider>()) {
    box->SetSize({width, size});
    box->SetOffset({0, middle});
  }
  if (Ref<BoxCollider3D> box = object().Get<BoxCollider3D>()) {
    box->size = {width, size, box->size.z};
    box->offset = {0, middle, 0};
  }
}

// Across the width the place runs from 0 to 1, then is scaled to columns: 2.5 gives 2, 2.6 gives
// 3. Beyond an edge, the outermost column counts.
int Water2D::ColumnNear(float x) const {
  float place = transform().ToLocal({x, transform().position().y, 0}).x / width + 0.5f;
  // Half way between two, the left one.
  place = std::ceil(place * static_cast<float>(columns() - 1) - 0.5f);
  return static_cast<int>(std::clamp(place, 0.0f, static_cast<float>(columns() - 1)));
}

float Water2D::SurfaceAt(float x) const {
  const Pose& pose = transform().pose();
  float along = pose.ToLocal({x, pose.position.y, 0}).x;
  float place = Clamp01(along / width + 0.5f) * static_cast<float>(columns() - 1);
  // At the right edge the place is the last column itself; held one back, left + 1 still exists
  // and the blend is 1.
  int left = std::min(static_cast<int>(place), columns() - 2);
  float high = Lerp(SeenHeight(kFront, left), SeenHeight(kFront, left + 1),
                    place - static_cast<float>(left));
  return pose.ToWorld({along, high, 0}).y;
}

float Water2D::RestHeight() const { return transform().ToWorld({0, layers_[kFront].rest(), 0}).y; }

Water2D* Water2D::Above(vec2 ground) {
  for (Water2D* water : waters) {
    vec3 there = water->transform().ToLocal({ground, 0});
    if (std::abs(there.x) <= water->width / 2 && water->SurfaceAt(ground.x) > ground.y)
      return water;
  }
  return nullptr;
}

void Water2D::Check(Proof& proof) {
  proof.Expect(surfaceObjects.size() == 2, "surfaceObjects", "its back and its front");
}
