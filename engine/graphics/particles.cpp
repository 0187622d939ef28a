/*
 * Simulates small pictures and draws them as quads. Late moves a system on once a frame through
 * Simulate, which cuts the time into slices for MoveOn; that ages the living, drops the dead and
 * lets new ones come by rate and bursts. Births pass through Bear, which keeps to the limit on how
 * many live at once. Positions are in the world, or in the object's own space when attached, so
 * Bear on one hand and bounds and Draw on the other apply the pose in opposite cases.
 */
#include "engine/graphics/particles.h"

#include "engine/graphics/axes.h"
#include "engine/graphics/batch.h"
#include "engine/object/object.h"
#include "engine/random.h"
#include "engine/resources/limits.h"
#include "engine/resources/moments.h"
#include "engine/time/time.h"

namespace {
constexpr float kLongestPast = 60;   // seconds that it is played ahead for the first picture
constexpr float kSlice = 1 / 30.0f;  // seconds that are simulated at once, at the most
}  // namespace

// ---- what presets are written with -----------------------------------------------------------

float Range::Draw() const { return least == most ? least : Whim::Real(least, most); }

void Read(Range& out, const Data& data) {
  std::array<float, 2> ends{};
  if (data.IsList()) Read(ends, data);
  else Read(ends[0], data), ends[1] = ends[0];
  if (ends[0] > ends[1]) data.Expect("the least before the most");
  out = {ends[0], ends[1]};
}

Color Gradient::At(float time) const {
  if (keys.empty()) return {};
  size_t next = 0;
  while (next < keys.size() && keys[next].time <= time) ++next;
  // Before the first key and after the last their colours hold. In between, the key times differ,
  // so the division below is sound: keys at 0 and 0.2 give a share of 0.25 at time 0.05. The
  // search relies on keys sorted by time.
  if (next == 0 || next == keys.size()) return keys[next ? next - 1 : 0].color;
  const Key &from = keys[next - 1], &to = keys[next];
  return Lerp(from.color, to.color, (time - from.time) / (to.time - from.time));
}

void Read(Gradient& out, const Data& data) {
  if (!data.IsObject()) return data.Expect("colours by their times");
  out.keys.clear();
  ForEachMoment(data, [&out](float time, const Data& color) {
    out.keys.push_back({time, {}});
    Read(out.keys.back().color, color);
  });
}

// ---- play ------------------------------------------------------------------------------------

void ParticleSystem::Enabled() {
  Renderer::Enabled();
  Clear();
  if (autoplay) Play();
}

// Those already alive stay. A clock of 0 also tells Late that a prewarmed system has yet to be
// played ahead.
void ParticleSystem::Play() {
  playing_ = true;
  clock_ = 0;
  owed_ = 0;
}
void ParticleSystem::Stop() { playing_ = false; }
void ParticleSystem::Clear() { particles_.clear(); }

void ParticleSystem::Emit(int number) {
  while (number-- > 0) Bear(0);
}

void ParticleSystem::Late() {
  if (Time::delta() == 0) return;
  if (prewarmed && playing_ && clock_ == 0) Simulate(std::min(lifetime.most, kLongestPast));
  Simulate(Time::delta());
  if (removesItself) LeaveAfterTheLast();
}

void ParticleSystem::LeaveAfterTheLast() {
  // With none born yet it stays, or a system that waits for its first Emit would vanish at once.
  if (playing_ || !particles_.empty() || born_ == 0) return;
  for (const Ref<ParticleSystem>& other : object().GetAllBelow<ParticleSystem>())
    if (other->playing_ || !other->particles_.empty()) return;
  Destroy(&object());
}

void ParticleSystem::Simulate(float seconds) {
  // Who comes longer than a life before the end is gone by then.
  if (float before = seconds - lifetime.most; before > 0) {
    // Only the last lifetime is worth simulating: for 10 seconds and lives of at most 2, the clock
    // jumps by 8 and 2 are played.
    particles_.clear();
    clock_ += before;
    seconds -= before;
  }
  for (; seconds > 0; seconds -= kSlice) MoveOn(std::min(seconds, kSlice));
}

// The living move before new ones come, because Bear already moves a newcomer by its own share of
// the slice.
void ParticleSystem::MoveOn(float seconds) {
  for (Particle& particle : particles_) Move(particle, seconds);
  std::erase_if(particles_,
                [](const Particle& particle) { return particle.age >= particle.lifetime; });
  if (!loop && clock_ >= duration) playing_ = false;
  if (!playing_) return;
  double from = clock_;
  clock_ += seconds;
  // The clock has moved on by now, so bursts that fall due without emission are skipped, not saved
  // up.
  if (!emission) return;
  for (const Burst& burst : bursts) {
    auto before = [&](double time) {  // how often it has come
      // Counts the rounds whose burst lies before a time; the difference between both ends of the
      // slice is what comes now. With duration 5 and a burst at 1, a slice from 5.99 to 6.02 goes
      // from 1 to 2, so the second round's burst comes. A burst at 0 comes in the very first
      // slice, as nothing lies before 0.
      double times = std::max(std::ceil((time - burst.time) / std::max(duration, kSlice)), 0.0);
      return static_cast<int>(loop ? times : std::min(times, 1.0));
    };
    Emit(burst.count * (before(clock_) - before(from)));
  }
  // No more come at once than there is room for.
  owed_ = std::min(owed_ + rate * seconds, static_cast<float>(count));
  // At a rate of 10 a slice of 1/30 second adds a third, so one comes about every third slice.
  for (; owed_ >= 1; --owed_) Bear(Whim::Real(0, seconds));
}

// One comes, and has already been on its way for a part of the frame: rain falls in no rows.
void ParticleSystem::Bear(float age) {
  constexpr double kGolden = 0.6180339887498949;  // its multiples spread ranks evenly at all times
  if (static_cast<int>(particles_.size()) >= count) return;
  // Decided at birth: switching attached later would make the living read their positions in the
  // wrong space.
  Axes axes = attached ? Axes() : Axes(transform().pose());
  Particle particle{};
  particle.position = axes.At({Whim::Real(-0.5f, 0.5f) * area.x, Whim::Real(-0.5f, 0.5f) * area.y});
  particle.velocity = axes.Turn(velocity + Rotate({scatter.Draw(), 0}, Whim::Real(0, 360)));
  particle.angle = angle.Draw();
  particle.spin = spin.Draw();
  particle.size = size.Draw() * glm::length(axes.y);
  particle.lifetime = lifetime.Draw();
  particle.rank = static_cast<float>(std::fmod(++born_ * kGolden, 1.0));
  Move(particle, age);
  if (particles_.size() == particles_.capacity()) {  // room for all who will live at once
    // A rate of 100 and lives of up to 2 seconds ask for room for 204; bursts beyond that at least
    // double it.
    float together = std::min(rate * (lifetime.most + kSlice) + 1, static_cast<float>(count));
    particles_.reserve(std::max(2 * particles_.size(), static_cast<size_t>(together)));
  }
  particles_.push_back(particle);
}

void ParticleSystem::Move(Particle& particle, float seconds) const {
  particle.velocity += gravity * seconds;
  if (wander != 0)  // each sways to a measure of its own
    particle.velocity += vec2(std::cos(40 * particle.rank + 2.1f * particle.age),
                              std::sin(70 * particle.rank + 3.3f * particle.age)) *
                         (wander * seconds);
  // Dividing slows without ever turning the direction round, however strong the drag: 3 over 1/30
  // second divides by 1.1.
  particle.velocity /= 1 + drag * seconds;
  particle.position += particle.velocity * seconds;
  particle.angle += particle.spin * seconds;
  particle.size = std::max(particle.size * (1 + growth * seconds), 0.0f);
  particle.age += seconds;
}

// ---- drawing ---------------------------------------------------------------------------------

Bounds ParticleSystem::bounds() const {
  Axes axes = attached ? Axes(transform().pose()) : Axes();
  Bounds all = Bounds::Empty();
  for (const Particle& particle : particles_) {
    vec2 place = axes.At(particle.position);
    vec2 reach(particle.size + stretch * glm::length(particle.velocity));
    all.Include(place - reach);
    all.Include(place + reach);
  }
  return all;
}

void ParticleSystem::Draw(Batch& batch) {
  const Pose& pose = transform().pose();
  Axes axes = attached ? Axes(pose) : Axes();
  // Those in the world take their depth from the object as well.
  axes.origin.z = pose.position.z;
  vec2 shape = sprite ? sprite->size() / sprite->size().x : vec2(1);
  // With 250 of 1000 masked, ranks below 0.25 are hidden: of the first three born, at 0.618, 0.236
  // and 0.854, only the second. Ranks stay for life, so none flickers.
  float hidden = count > 0 ? static_cast<float>(masked) / count : 0;
  for (const Particle& particle : particles_) {
    if (particle.rank < hidden) continue;
    vec2 right = Rotate({particle.size / 2, 0}, particle.angle);
    vec2 up(-right.y * shape.y, right.x * shape.y);
    if (float speed = glm::length(particle.velocity); stretch > 0 && speed > 0) {
      // Along the flight the picture grows by the way flown in stretch seconds, and its angle no
      // longer counts. Speed 10, stretch 0.1 and a square of 0.2 give half a length of 0.6, so 1.2
      // in all, while the width stays 0.2.
      up = particle.velocity * (stretch / 2 + shape.y * particle.size / 2 / speed);
      right = vec2(up.y, -up.x) * (particle.size / 2 / glm::length(up));
    }
    batch.Quad(sprite.get(), axes.At(particle.position), axes.Turn(right), axes.Turn(up),
               colors.At(particle.age / particle.lifetime));
  }
}

COMPONENTS(ParticleSystem);
const Limits<ParticleSystem> limits{
    {"count", 0, 5000}, {"rate", 0, 5000}, {"lifetime", 0, 20000}, {"duration", 0, 20000}};
