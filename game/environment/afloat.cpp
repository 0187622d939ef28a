#include "game/environment/afloat.h"

#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/environment/water.h"
#include "game/play/hero.h"
#include "game/play/world.h"

COMPONENTS(Afloat);

namespace {

// ---- how it lies
constexpr float kMostHeave = 0.14f;  // units: higher, and his feet would leave its picture
constexpr float kMostLean = 1.2f;    // degrees
constexpr float kBows = 0.03f;       // units that it goes down under him
constexpr float kBowsThere = 0.5f;   // degrees that it leans, if he stands at its end
constexpr float kFollows = 5;        // of the way to all that, a second

// ---- how it pushes the water
constexpr float kBowWave = 0.36f;    // for each unit of its way
constexpr float kLeastSpeed = 0.2f;  // units a second: slower, and it makes no wave
constexpr float kFeltFrom = -1;      // units a second: who lands on it as fast as that
constexpr float kPress = -0.35f;     // pushes it so hard,
constexpr float kPressed = 0.9f;     // and so far around

}  // namespace

Water2D* Afloat::water() const {
  vec2 place(transform().position());
  return Water2D::Above({place.x, place.y - length});
}

// Where he stands on it: -1 is its left end, 1 its right one.
std::optional<float> Afloat::Load() const {
  Ref<Hero> hero = World::myHeroController;
  if (!hero || hero->groundTransform != &transform()) return std::nullopt;
  float away = hero->transform().position().x - transform().position().x;
  return std::clamp(away / (length / 2), -1.0f, 1.0f);
}

void Afloat::Frame() {
  float x = transform().position().x, seconds = Time::delta();
  Water2D* on = water();
  if (!on || seconds == 0) return;
  float left = on->SurfaceAt(x - length / 2), right = on->SurfaceAt(x + length / 2);
  float heave = (left + right) / 2 - on->RestHeight();
  float lean = Degrees(std::atan2(right - left, length));
  if (std::optional<float> load = Load()) heave -= kBows, lean -= kBowsThere * *load;
  Lie(heave, lean, seconds);
  float way = x - std::exchange(before_, x);
  if (std::abs(way) > kLeastSpeed * seconds) PushWaves(*on, x, way);
}

void Afloat::Lie(float heave, float lean, float seconds) {
  float share = Clamp01(kFollows * seconds);
  heave_ = Lerp(heave_, std::clamp(heave, -kMostHeave, kMostHeave), share);
  lean_ = Lerp(lean_, std::clamp(lean, -kMostLean, kMostLean), share);
  picture->SetLocalPosition(vec2(0, heave_ + lifted));
  picture->SetLocalAngle(lean_);
}

void Afloat::PushWaves(Water2D& water, float x, float way) const {
  for (float side : {-1.0f, 1.0f})
    water.MoveSpring(water.ColumnNear(x + side * length / 2), side * way * kBowWave);
}

void Afloat::ContactBegin(const Contact& contact) {
  Ref<Body> who = contact.other.body();
  if (!who || who->kinematic || who->velocity.y > kFeltFrom) return;
  if (Water2D* on = water())
    on->AplyForceToSprings(contact.other.transform().position(), kPress, kPressed, false);
}
