/*
 * Turns a collider's fields into a shape and tells the simulation when that shape, its place or
 * its owner may have changed. Setters skip equal values and refuse bad numbers, then go through
 * Changed. Most hooks only put the collider on one of the simulation's lists.
 */
#include "engine/physics/collider.h"

#include "engine/physics/numbers.h"
#include "engine/physics/simulation.h"
#include "engine/resources/limits.h"

namespace {
constexpr float kThinnest = 0.001f;  // a scale of 0 leaves this much: the simulation needs it
uint32_t count = 0;
}  // namespace

void Collider::SetOffset(vec2 to) {
  if (offset == to || !AreNumbers("a collider's offset", {to.x, to.y})) return;
  offset = to;
  Changed();
}
void Collider::SetTrigger(bool to) {
  if (trigger == to) return;
  trigger = to;
  Changed();
}
void Collider::SetFriction(float to) {
  if (friction == to || !AreNumbers("a friction", {to})) return;
  friction = to;
  Changed();
}
void BoxCollider::SetSize(vec2 to) {
  if (size == to || !AreNumbers("a collider's size", {to.x, to.y})) return;
  size = to;
  Changed();
}
void CircleCollider::SetRadius(float to) {
  if (radius == to || !AreNumbers("a collider's radius", {to})) return;
  radius = to;
  Changed();
}

Ref<Body> Collider::body() const {
  // Pending changes may still give this collider another body, so they are settled first.
  Simulation::Get().Settle();
  return body_;
}

Bounds Collider::bounds() const { return world_shape().bounds(); }
bool Collider::Contains(vec2 point) const { return world_shape().Contains(point); }

Shape Collider::ShapeAt(const Pose& pose) const {
  Shape shape = own_shape();
  shape.center = pose.ToWorld(vec3(shape.center, 0));
  // A mirrored scale would make the half size negative. A circle stays a circle by taking the
  // larger side: radius 0.5 at scale (2, 1) becomes 1.
  vec2 half = glm::abs(shape.half * vec2(pose.scale));
  if (shape.circle) half = vec2(std::max(half.x, half.y));
  shape.half = {std::max(kThinnest, half.x), std::max(kThinnest, half.y)};
  shape.axis = Rotate({1, 0}, pose.angle);
  return shape;
}

Shape Collider::standing_shape() const {
  if (!body_ || !body_->twin_) return shape_;
  // The twin's frame is used and not the transform, which may have been written since the last
  // step.
  const b2Transform& frame = body_->twin_->GetTransform();
  return shape_.PlacedAt(From(frame.p), {frame.q.c, frame.q.s});
}

// ---- what the simulation hears -------------------------------------------------------------

void Collider::Create() {
  number_ = ++count;
  Simulation::Get().Unsettled(*this);
}
void Collider::Enabled() {
  // One that still has its fixture or proxy need only be switched; any other has to be built
  // first.
  if (in_play()) Simulation::Get().Switched(*this);
  else Simulation::Get().Unsettled(*this);
}
void Collider::Disabled() {
  // If the object is still active, only this component was switched off, which is the cheap case.
  if (object().active()) Simulation::Get().Switched(*this);
  else Simulation::Get().Unsettled(*this);
}
void Collider::Destroyed() { Simulation::Get().Forget(*this); }
void Collider::Moved() {
  if (!body_) return Simulation::Get().Unsettled(*this);
  if (&body_->object() == &object()) return;                 // the body looks after these itself
  // Reading the pose clears the dirty and told marks in Transform. Without it the next move would
  // stop at those marks and never call Moved here.
  if (Simulation::Get().moving(*body_)) transform().pose();  // to be told of the next move, too
  else Simulation::Get().Unsettled(*this);
}
void Collider::Rearranged() { Simulation::Get().Unsettled(*this); }
void Collider::Changed() {
  // Marked first, so that the simulation can tell new fields from a mere move.
  rewritten_ = true;
  Simulation::Get().Unsettled(*this);
}

COMPONENTS(Collider, BoxCollider, CircleCollider);
const Limits<BoxCollider> box_limits{{"size", 0, 20000}};
const Limits<CircleCollider> circle_limits{{"radius", 0, 20000}};
