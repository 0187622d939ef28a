#include "game/machines/spans_platform.h"

#include <set>

#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/environment/rider.h"
#include "game/foundation/part_of.h"
#include "game/play/hero.h"
#include "game/play/world.h"

namespace {

constexpr vec2 kPushOut{-2, 1.5f};   // units a second, for whoever is on it when it goes
constexpr float kFarFall = -14;      // times what is upwards there, in its half at the left,
constexpr float kNearFall = -6;      // and at the right
constexpr float kBeyondLeft = 0.5f;  // units beyond its ends, where they are still felt
constexpr float kBeyondRight = 1;

constexpr float kFolds = 0.45f;    // seconds in which nobody gets a foot on anything
constexpr float kSlips = 0.2f;     // seconds in which nothing stops him
constexpr float kClear = 1.5f;     // units from the shore, where he misses it
constexpr float kHeroIsHeld = 10;  // seconds, unless he lands before

// A zone of such a platform.
class SpansPlatformTrigger : public PartOf<SpansPlatform> {
 public:
  enum Kind { safeZone, main_remove };  // who is in there falls with it; who leaves it is off it
  BOOST_DESCRIBE_NESTED_ENUM(Kind, safeZone, main_remove)

  Kind triggerType = safeZone;
  bool fixedAllow = false;  // the platform's clip has no say in who comes and leaves
  bool allowTriggerEnter = true, allowTriggerExit = true;

  void TriggerEnter(Collider& other) override {
    if (allowTriggerEnter && triggerType == safeZone) whole().Comes(other);
  }
  void TriggerExit(Collider& other) override {
    if (allowTriggerExit || triggerType == main_remove || whole().stands_still())
      whole().Leaves(other);
  }

 private:
  BOOST_DESCRIBE_CLASS(SpansPlatformTrigger, (Component), (triggerType, fixedAllow), (), ())
};

void Allow(const SpansPlatform& platform, bool SpansPlatformTrigger::*what, bool condition) {
  for (const Ref<SpansPlatformTrigger>& zone :
       platform.object().GetAllBelow<SpansPlatformTrigger>(Include::Everything))
    if (!zone->fixedAllow) (*zone).*what = condition;
}

}  // namespace

COMPONENTS(SpansPlatform, SpansPlatformTrigger);

void SpansPlatform::Check(Proof& proof) {
  proof.Expect(rangePositions.size() == 2 && rangePositions[0] && rangePositions[1],
               "rangePositions", "its left end, and its right one");
}

// ---- who is on it --------------------------------------------------------------------------

void SpansPlatform::Comes(Collider& guest) {
  if (!pushed_out_ && guest.object().Get<Rider>()) guests_.emplace_back(guest);
}

void SpansPlatform::Leaves(Collider& guest) {
  if (std::erase(guests_, Ref<Collider>(guest)) == 0) return;
  auto is_his = [&guest](const Ref<Collider>& other) {
    return other && &other->object() == &guest.object();
  };
  if (std::ranges::any_of(guests_, is_his)) return;  // he has one foot on it
  guest.object().Get<Rider>()->GetOff();
  guest.transform().SetAngle(0);
}

void SpansPlatform::AllowTriggerEnter(bool condition) {
  Allow(*this, &SpansPlatformTrigger::allowTriggerEnter, condition);
}
void SpansPlatform::AllowTriggerExit(bool condition) {
  Allow(*this, &SpansPlatformTrigger::allowTriggerExit, condition);
}

bool SpansPlatform::stands_still() const {
  Ref<Animator> clips = object().Get<Animator>();
  return clips && clips->speed == 0;
}

// ---- who falls -----------------------------------------------------------------------------

vec2 SpansPlatform::PushOutForce(float x) const {
  float range = right_end() + kBeyondRight - (left_end() - kBeyondLeft);
  float near = 1 - std::abs(x - right_end()) / range;
  return {kPushOut.x * near, kPushOut.y * near * (near < 0.5f ? kFarFall : kNearFall)};
}

void SpansPlatform::PushObjectsOut() {
  AllowTriggerEnter(false);
  pushed_out_ |= !guests_.empty();
  std::set<Object*> guests;  // he has several colliders
  for (const Ref<Collider>& guest : std::exchange(guests_, {}))
    if (guest && guests.insert(&guest->object()).second) PushOut(guest->object());

  Ref<Hero> hero = World::myHeroController;
  if (!hero || hero->blockHorizontalMovement) return;
  if (hero->heroIsgrounded && hero->groundTag != World::movingLetterTag) return;
  pushed_out_ = true;
  vec2 place(hero->transform().position());
  bool above = place.y > transform().position().y;
  if (above && left_end() < place.x && place.x < right_end()) PushOut(hero->object());
}

void SpansPlatform::PushOut(Object& rider) {
  vec2 force = PushOutForce(rider.transform().position().x);
  rider.Get<Rider>()->GetOff();
  rider.transform().SetAngle(0);
  if (Ref<Body> body = rider.Get<Body>(); body && !body->kinematic) body->velocity = force;
  Ref<Hero> hero = rider.Get<Hero>();
  if (!hero) return;
  hero->HoldLegs(hero->Run(Falls(hero)));
  hero->heroVelocity.x = 0;
  // Letters fall with him, and would carry him on.
  float from_shore = std::abs(hero->transform().position().x - transform().position().x);
  if (from_shore > kClear) hero->Run(hero->DeactivateCollidersFor(kSlips));
}

Routine SpansPlatform::Falls(Ref<Hero> hero) {
  co_await Seconds(kFolds);
  for (float time = 0; time < kHeroIsHeld && !hero->heroIsgrounded; time += Time::delta())
    co_await NextFrame();
}
