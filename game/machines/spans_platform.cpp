#include "game/machines/spans_platform.h"

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/environment/rider.h"
#include "game/play/hero.h"
#include "game/play/world.h"

COMPONENTS(SpansPlatform);

namespace {

constexpr int kPlates = 4;        // with two strokes between each and the next
constexpr float kStroke = 1.53f;  // units from joint to joint
constexpr float kOnShore = 1;     // units that it hangs back behind the shore's edge
constexpr float kGap = 7.9f;      // units from there to where the other shore carries him

constexpr vec2 kPushOut{-2, 1.5f};   // units a second, for whoever is on it when it folds
constexpr float kFarFall = -14;      // times what is upwards there, in its half at the left,
constexpr float kNearFall = -6;      // and at the right
constexpr float kBeyondLeft = 0.5f;  // units beyond its ends, where they are still felt
constexpr float kBeyondRight = 1;

constexpr float kFolds = 0.45f;    // seconds in which nobody gets a foot on anything
constexpr float kSlips = 0.2f;     // seconds in which nothing stops him
constexpr float kClear = 1.5f;     // units from the shore, where he misses it
constexpr float kHeroIsHeld = 10;  // seconds, unless he lands before

}  // namespace

void SpansPlatform::Start() {
  if (!plate || !stroke) return SetEnabled(false);
  auto make = [this](const Loaded<Template>& part, std::vector<Ref<Transform>>& parts) {
    Ref<Object> made = Instantiate(part);
    if (!made) return;
    made->SetParent(object(), Keep::LocalPose);
    parts.emplace_back(made->transform());
  };
  for (int i = 0; i < kPlates; ++i) {
    make(stroke, strokes_);
    make(stroke, strokes_);
    make(plate, plates_);
  }
  if (signs && toTheLeft) signs->SetLocalScale({-1, 1, 1});
  Fold();
  Carry(false);
}

void SpansPlatform::Check(Proof& proof) {
  Ref<Object> made = Instantiate(plate);
  proof.Expect(made && made->Get<Collider>(), "plate",
               "a template with a collider that carries him");
  proof.Expect(bool(stroke), "stroke", "a template");
  if (made) Destroy(made);
}

void SpansPlatform::Changed() {
  LetOffAshore();  // or it would drag them along
  Fold();
}

void SpansPlatform::Fold() const {
  float way = toTheLeft ? -1 : 1, step = kStroke * std::sin(Radians(angle));
  for (size_t i = 0; i < plates_.size(); ++i) {
    vec2 joint(way * (step * static_cast<float>(2 * i + 1) - kOnShore), 0);
    plates_[i]->SetLocalPosition(joint);
    for (size_t side : {0, 1}) {
      strokes_[2 * i + side]->SetLocalPosition(joint);
      strokes_[2 * i + side]->SetLocalAngle(side == 0 ? -angle : angle);
    }
  }
}

// ---- who falls -----------------------------------------------------------------------------

std::vector<Object*> SpansPlatform::LetOffAshore() const {
  std::vector<Object*> riders;
  for (const Ref<Transform>& part : plates_)
    for (Object* child : std::vector<Object*>(part->object().children())) {
      Ref<Rider> rider = child->Get<Rider>();
      if (!rider) continue;
      float way = child->transform().position().x - transform().position().x;
      if (toTheLeft) way = -way;
      if (0 < way && way < kGap) riders.push_back(child);
      else rider->GetOff();
    }
  return riders;
}

float SpansPlatform::left_end() const {
  return toTheLeft ? plates_.back()->position().x : transform().position().x;
}
float SpansPlatform::right_end() const {
  return toTheLeft ? transform().position().x : plates_.back()->position().x;
}

vec2 SpansPlatform::PushOutForce(float x) const {
  float range = right_end() + kBeyondRight - (left_end() - kBeyondLeft);
  float near = 1 - std::abs(x - right_end()) / range;
  return {kPushOut.x * near, kPushOut.y * near * (near < 0.5f ? kFarFall : kNearFall)};
}

void SpansPlatform::PushObjectsOut() {
  if (plates_.empty()) return;
  Carry(false);
  for (Object* rider : LetOffAshore()) PushOut(*rider);
  Ref<Hero> hero = World::myHeroController;
  if (!hero || hero->heroIsgrounded || hero->blockHorizontalMovement) return;
  vec2 place(hero->transform().position());
  bool above = place.y > transform().position().y;
  if (above && left_end() < place.x && place.x < right_end()) PushOut(hero->object());
}

void SpansPlatform::Carry(bool carries) const {
  for (const Ref<Transform>& part : plates_)
    if (Ref<Collider> floor = part->object().Get<Collider>()) floor->SetEnabled(carries);
}

void SpansPlatform::PushOut(Object& rider) {
  vec2 force = PushOutForce(rider.transform().position().x);
  rider.Get<Rider>()->GetOff();
  rider.transform().SetAngle(0);
  if (Ref<Body> body = rider.Get<Body>()) body->velocity = force;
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
