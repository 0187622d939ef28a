/*
 * Lays plates and crossed strokes in a row whose length follows from angle, and carries riders on
 * the plates. Start builds the parts, folds them and switches the plates' colliders off. Frame
 * moves asleep_ between 0, awake, and 1, folded up, and each change goes through Changed, which
 * lets riders off ashore before Fold moves the plates under them.
 */
#include "game/machines/accordion.h"

#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/environment/rider.h"

COMPONENTS(Accordion);

namespace {

constexpr int kPlates = 5;        // with two strokes between each and the next
constexpr float kStroke = 1.53f;  // units from joint to joint
constexpr float kOnShore = 1;     // units that it hangs back behind the shore's edge
constexpr float kGap = 10.2f;     // units from there to where the other shore carries him

constexpr float kFallsAsleep = 0.4f;         // seconds, when its word has gone
constexpr float kFolded = 5, kCarries = 30;  // degrees

}  // namespace

void Accordion::Start() {
  if (!plate || !stroke) return SetEnabled(false);
  auto make = [this](const Loaded<Template>& part, std::vector<Ref<Transform>>& parts) {
    Ref<Object> made = Instantiate(part);
    if (!made) return;
    made->SetParent(object(), Keep::LocalPose);
    parts.emplace_back(made->transform());
  };
  // Two strokes for each plate, as Fold finds those of plate i at 2 * i and 2 * i + 1.
  for (int i = 0; i < kPlates; ++i) {
    make(stroke, strokes_);
    make(stroke, strokes_);
    make(plate, plates_);
  }
  if (signs && toTheLeft) signs->SetLocalScale({-1, 1, 1});
  Fold();
  Carry(false);
}

void Accordion::Frame() {
  const float was_asleep = asleep_;
  asleep_ = MoveTowards(asleep_, stands_still() ? 1 : 0, Time::delta() / kFallsAsleep);
  if (asleep_ == was_asleep) return;
  // Only the frame that leaves 0 pushes riders out, and only the one that comes back to 0 carries
  // again; in between neither happens.
  if (was_asleep == 0 && angle > kCarries) PushObjectsOut();
  if (asleep_ == 0 && angle > kCarries) CarryAgain();
  if (signs) signs->object().SetActive(asleep_ == 0);
  Changed();
}

void Accordion::Check(Proof& proof) {
  // A plate is made just to look for its collider, and destroyed again.
  Ref<Object> made = Instantiate(plate);
  proof.Expect(made && made->Get<Collider>(), "plate",
               "a template with a collider that carries him");
  proof.Expect(bool(stroke), "stroke", "a template");
  if (made) Destroy(made);
}

void Accordion::Changed() {
  LetOffAshore();  // or it would drag them along
  Fold();
}

void Accordion::Fold() const {
  // Asleep it folds to 5 degrees, but never opens for that: at angle 60 and half asleep it stands
  // at 32.5, while an angle of 3 stays 3.
  const float now = Lerp(angle, std::min(angle, kFolded), asleep_);
  float way = toTheLeft ? -1 : 1, step = kStroke * std::sin(Radians(now));
  for (size_t i = 0; i < plates_.size(); ++i) {
    // Joints lie at odd multiples of step: at 30 degrees step is 0.765, so the first is at -0.235
    // and the next at 1.295.
    vec2 joint(way * (step * static_cast<float>(2 * i + 1) - kOnShore), 0);
    plates_[i]->SetLocalPosition(joint);
    for (size_t side : {0, 1}) {
      strokes_[2 * i + side]->SetLocalPosition(joint);
      strokes_[2 * i + side]->SetLocalAngle(side == 0 ? -now : now);
    }
  }
}

// The colliders go first; then those ashore just get off, and those above the gap are pushed out.
void Accordion::PushObjectsOut() {
  if (plates_.empty()) return;
  Carry(false);
  for (Object* rider : LetOffAshore()) PushOut(*rider);
  SpansPlatform::PushObjectsOut();
}

// Returns the riders above the gap, who stay on, and lets the others off. The way is measured from
// its own place in its own direction, so to the left a rider at -4 counts as 4. It walks over a
// copy of the children, as getting off may change the list.
std::vector<Object*> Accordion::LetOffAshore() const {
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

void Accordion::Carry(bool carries) const {
  for (const Ref<Transform>& part : plates_)
    if (Ref<Collider> floor = part->object().Get<Collider>()) floor->SetEnabled(carries);
}

// The last plate is the far end, so Start must have made the plates before either end is asked
// for.
float Accordion::left_end() const {
  return toTheLeft ? plates_.back()->position().x : transform().position().x;
}
float Accordion::right_end() const {
  return toTheLeft ? transform().position().x : plates_.back()->position().x;
}
