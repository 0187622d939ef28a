/*
 * Takes what game code asks of a body and keeps it for the simulation. Pushes add up in fields
 * until a step, sleep goes straight to the twin in Box2D, and changes to the object are passed on
 * to Simulation.
 */
#include "engine/physics/body.h"

#include "engine/physics/simulation.h"
#include "engine/resources/limits.h"

// Only now, so that what goes with the body can be asked for it to the last.
Body::~Body() {
  // Colliders may outlive the body and would otherwise keep a dangling pointer.
  for (Collider* collider : colliders_) collider->body_ = nullptr;
}

void Body::AddForce(vec2 force) {
  if (kinematic || force == vec2(0) || !AreNumbers("a force", {force.x, force.y})) return;
  force_ += force;
  pushed_ = true;
}
void Body::AddImpulse(vec2 impulse) {
  if (kinematic || impulse == vec2(0) || !AreNumbers("an impulse", {impulse.x, impulse.y})) return;
  impulse_ += impulse;
  pushed_ = true;
}
void Body::AddTorque(float torque) {
  if (kinematic || torque == 0 || !AreNumbers("a torque", {torque})) return;
  torque_ += torque;
  pushed_ = true;
}

bool Body::asleep() const { return twin_ && !twin_->IsAwake(); }
void Body::Wake() {
  if (twin_) twin_->SetAwake(true);
}
void Body::Sleep() {
  if (!twin_) return;
  twin_->SetAwake(false);
  // The known values change along with the fields; a difference between them would pass for a new
  // write.
  velocity = known_velocity_ = vec2(0);
  spin = known_spin_ = 0;
}

void Body::Enabled() { Simulation::Get().Add(*this); }
void Body::Disabled() { Simulation::Get().Remove(*this); }
void Body::Moved() {
  // Only moves that don't come from the simulation itself count as written.
  if (!Simulation::Get().moving(*this)) Simulation::Get().Written(*this);
}
void Body::Rearranged() { Simulation::Get().Disordered(); }

COMPONENTS(Body);
const Limits<Body> limits{{"mass", 0.001, 20000}};
