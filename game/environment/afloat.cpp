#include "game/environment/afloat.h"

#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game/environment/water.h"

COMPONENTS(Afloat);

namespace {

constexpr float kMostHeave = 0.14f, kMostLean = 1.2f;  // units, degrees
constexpr float kFollows = 5;                          // how quickly it does, a second
constexpr float kBowWave = 0.36f, kLeastSpeed = 0.2f;  // of its speed, in a second
constexpr float kPress = -0.35f, kPressed = 0.9f;      // by who lands on it,
constexpr float kFeltFrom = -1;                        // if he falls so fast

}  // namespace

Water2D* Afloat::water() const {
  vec2 place(transform().position());
  return Water2D::Above({place.x, place.y - length});
}

void Afloat::Frame() {
  float x = transform().position().x, seconds = Time::delta();
  Water2D* on = water();
  if (!on || seconds == 0) return;
  float left = on->SurfaceAt(x - length / 2), right = on->SurfaceAt(x + length / 2);
  Lie((left + right) / 2 - on->RestHeight(), Degrees(std::atan2(right - left, length)), seconds);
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
