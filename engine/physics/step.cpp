// One step of the simulation, and what is drawn between two of them.
#include <algorithm>

#include "engine/log.h"
#include "engine/physics/drawn_place.h"
#include "engine/physics/numbers.h"
#include "engine/physics/simulation.h"
#include "engine/time/time.h"

namespace {
constexpr int kVelocityRounds = 8, kPositionRounds = 3;
constexpr float kStill = 0.001f;  // slower than this is standing still, and reads as 0
constexpr float kLeastMass = 0.0001f;
constexpr float kBareInertia = 0.1f;  // per mass, of a body without a solid collider
}  // namespace

void Simulation::Step() {
  Settle();
  for (Collider* collider : switched_) {
    collider->switched_ = false;
    if (collider->on_ == collider->active() && collider->sorted_) continue;
    collider->on_ = collider->active();
    collider->sorted_ = true;
    overlaps_.Moved(*collider);
    if (!collider->fixture_) continue;
    collider->fixture_->Refilter();
    PutInPlace(*collider->fixture_->GetBody());
    collider->fixture_->GetBody()->SetAwake(true);
  }
  switched_.clear();
  if (disordered_) Order();
  for (Body* body : bodies_) Prepare(*body);
  for (HingeJoint* joint : joints_) Prepare(*joint);

  world_.Step(Time::kStep, kVelocityRounds, kPositionRounds);

  for (Body* body : shown_) body->stepped_ = false;
  shown_.clear();
  for (size_t i = 0; i < bodies_.size(); ++i) TakeBack(*bodies_[i]);
  Settle();
  touches_.Remember();
  overlaps_.Tell();
  touches_.Tell();
}

// Parents first, so that what hangs below them is moved once.
void Simulation::Order() {
  disordered_ = false;
  for (Body* body : bodies_) {
    body->depth_ = 0;
    for (Ref<Object> o = body->object().parent(); o; o = o->parent()) ++body->depth_;
  }
  ordered_.clear();
  for (int depth = 0; ordered_.size() < bodies_.size(); ++depth)
    std::ranges::copy_if(bodies_, std::back_inserter(ordered_),
                         [depth](const Body* body) { return body->depth_ == depth; });
  std::swap(bodies_, ordered_);
}

// Puts the usual numbers where the body's fields hold none.
void Simulation::Mend(Body& body) {
  Body usual;
  usual.velocity = body.known_velocity_;
  usual.spin = body.known_spin_;
  auto mend = [&body](const char* name, float& field, float usual) {
    if (IsNumber(field)) return;
    Log::Error(body.object().path(), " was given a ", name, " that is no number");
    field = usual;
  };
  mend("mass", body.mass, usual.mass);
  mend("gravityScale", body.gravityScale, usual.gravityScale);
  mend("drag", body.drag, usual.drag);
  mend("angularDrag", body.angularDrag, usual.angularDrag);
  mend("velocity", body.velocity.x, usual.velocity.x);
  mend("velocity", body.velocity.y, usual.velocity.y);
  mend("spin", body.spin, usual.spin);
}

// Brings what the body's fields say to its twin.
void Simulation::Prepare(Body& body) {
  if (!IsNumber(body.mass + body.gravityScale + body.drag + body.angularDrag + body.velocity.x +
                body.velocity.y + body.spin))
    Mend(body);
  b2Body& twin = *body.twin_;
  b2BodyType kind = body.kinematic ? b2_kinematicBody : b2_dynamicBody;
  if (twin.GetType() != kind) {
    twin.SetType(kind);
    PutInPlace(twin);
    body.weighed_ = false;
  }
  if (twin.IsFixedRotation() != body.fixedAngle) {
    twin.SetFixedRotation(body.fixedAngle);
    twin.SetAwake(true);
    body.weighed_ = false;
  }
  if (twin.GetGravityScale() != body.gravityScale) {
    twin.SetGravityScale(body.gravityScale);
    twin.SetAwake(true);
  }
  twin.SetLinearDamping(body.drag);
  twin.SetAngularDamping(body.angularDrag);
  if (!body.weighed_ || body.mass != body.known_mass_) Weigh(body);

  if (body.velocity != body.known_velocity_) twin.SetLinearVelocity(To(body.velocity));
  if (body.spin != body.known_spin_) twin.SetAngularVelocity(Radians(body.spin));
  if (body.pushed_) {
    body.pushed_ = false;
    twin.ApplyForceToCenter(To(body.force_), true);
    twin.ApplyLinearImpulseToCenter(To(body.impulse_), true);
    twin.ApplyTorque(body.torque_, true);
    body.force_ = body.impulse_ = vec2(0);
    body.torque_ = 0;
  }
}

// The mass is given; where it sits and how hard it is to turn comes from the solid colliders,
// whether they are switched on or not.
void Simulation::Weigh(Body& body) {
  body.weighed_ = true;
  body.known_mass_ = body.mass;
  if (body.kinematic) return;
  float mass = std::max(body.mass, kLeastMass), area = 0, turning = 0;
  vec2 center{0};
  for (const Collider* collider : body.colliders_) {
    if (!collider->fixture_ || !collider->weighs) continue;
    const Shape& shape = collider->shape_;
    float own = glm::dot(shape.half, shape.half);
    float part = shape.half.x * shape.half.y * (shape.circle ? b2_pi : 4.0f);
    own *= shape.circle ? 1 / 4.0f : 1 / 3.0f;
    area += part;
    center += part * shape.center;
    turning += part * (own + glm::dot(shape.center, shape.center));
  }
  b2MassData data{mass, {0, 0}, kBareInertia * mass};
  if (area > 0) {
    center /= area;
    data.center = To(center);
    // The library takes the part of the centre off again; what is left must be more than nothing.
    float least = glm::dot(center, center) * 1.00001f + 0.00001f;
    data.I = mass * std::max(turning / area, least);
  }
  body.twin_->SetMassData(&data);
}

void Simulation::Prepare(HingeJoint& joint) {
  if (!IsNumber(joint.anchor.x + joint.anchor.y + joint.minAngle + joint.maxAngle)) {
    Log::Error(joint.object().path(), " has a joint whose anchor or limit is no number");
    joint.anchor = joint.known_anchor_;
    joint.minAngle = joint.maxAngle = 0;
  }
  Body* other = joint.connected.get();
  if (other && other != joint.hung_on_.get()) joint.FindPivot();
  Ref<Body> own = joint.object().Get<Body>();
  b2Body* a = other ? other->twin_ : joint.hangs_free_ ? ground_ : nullptr;
  b2Body* b = own ? own->twin_ : nullptr;
  // The library can't move an anchor, so the joint is made anew.
  bool fits = joint.joint_ && joint.joint_->GetBodyA() == a && joint.joint_->GetBodyB() == b &&
              joint.anchor == joint.known_anchor_;
  if (joint.joint_ && !fits) {
    world_.DestroyJoint(joint.joint_);
    joint.joint_ = nullptr;
  }
  if (!a || !b || a == b) return;
  if (!joint.joint_) {
    joint.known_anchor_ = joint.anchor;
    b2RevoluteJointDef def;
    def.bodyA = a;
    def.bodyB = b;
    def.localAnchorA = To(joint.other_pivot_);
    def.localAnchorB = To(joint.anchor * vec2(joint.transform().scale()));
    float angle = b->GetAngle() - a->GetAngle();
    def.referenceAngle = angle - std::remainder(angle - Radians(joint.straight_), 2 * b2_pi);
    def.userData.pointer = reinterpret_cast<uintptr_t>(&joint);
    joint.joint_ = static_cast<b2RevoluteJoint*>(world_.CreateJoint(&def));
  }
  auto [low, high] = std::minmax(joint.minAngle, joint.maxAngle);
  joint.joint_->SetLimits(Radians(low), Radians(high));
  joint.joint_->EnableLimit(joint.useLimits);
}

// Brings what the simulation made of the body back to its fields and its transform.
void Simulation::TakeBack(Body& body) {
  b2Body& twin = *body.twin_;
  bool awake = twin.IsAwake();
  if (!awake && !body.was_awake_ && !body.written_) return;
  body.was_awake_ = awake;
  vec2 velocity = From(twin.GetLinearVelocity());
  float spin = twin.GetAngularVelocity();
  if (glm::dot(velocity, velocity) < kStill * kStill) velocity = vec2(0);
  if (std::abs(spin) < kStill) spin = 0;
  body.velocity = body.known_velocity_ = velocity;
  body.spin = body.known_spin_ = Degrees(spin);

  // A kinematic body at rest stays where its parents carried it; all others go their own way.
  if (body.kinematic && velocity == vec2(0) && spin == 0) return;
  Body::Place now{From(twin.GetPosition()), twin.GetAngle()}, &known = body.known_twin_place_;
  bool moved = !Same(now.position, known.position) ||
               std::abs(now.angle - known.angle) > Radians(kSameAngle);
  if (!moved && !body.written_) return;
  WriteTransform(body, now);
  if (moved) overlaps_.Moved(body);
}

void Simulation::WriteTransform(Body& body, const Body::Place& now) {
  Transform& transform = body.transform();
  float angle = body.known_place_.angle;  // kept to the last bit by what doesn't turn
  if (now.angle != body.known_twin_place_.angle) angle = FoldDegrees(Degrees(now.angle));
  Pose local = transform.local_pose();
  body.before_ = {local.position, local.angle};
  vec3 position(now.position, local.position.z);
  bool tilted = local.tilted;
  if (Ref<Object> parent = body.object().parent()) {
    const Pose& above = parent->transform().pose();
    position.z = transform.position().z;
    position = above.ToLocal(position);
    angle = above.scale.x * above.scale.y < 0 ? above.angle - angle : angle - above.angle;
    tilted |= above.tilted;
  }
  local.position = position;
  // What is tilted out of the plane is moved, but never turned.
  if (!tilted) local.angle = FoldDegrees(angle);
  moving_ = &body;
  transform.SetLocalPose(local);
  moving_ = nullptr;
  if (!body.twin_) return;  // it left the play on hearing of its move
  const Pose& pose = transform.pose();
  body.known_place_ = {pose.position, pose.angle};
  body.known_twin_place_ = now;
  body.after_ = {local.position, local.angle};
  body.stepped_ = true;
  shown_.push_back(&body);
}

// ---- drawing -------------------------------------------------------------------------------

// What was put somewhere since its last step is drawn where it was put.
bool Simulation::IsBetweenSteps(const Body& body) {
  const Pose& local = body.transform().local_pose();
  return body.stepped_ && vec2(local.position) == body.after_.position &&
         local.angle == body.after_.angle;
}

Pose Simulation::Between(const Body& body, float share) {
  const Body::Place &before = body.before_, &after = body.after_;
  Pose local = body.transform().local_pose();
  local.position = vec3(Lerp(before.position, after.position, share), local.position.z);
  local.angle = FoldDegrees(before.angle + share * Turn(before.angle, after.angle));
  return local;
}

void Simulation::ShowBetweenSteps(float share) {
  std::erase_if(shown_, [](Body* body) { return !(body->stepped_ = IsBetweenSteps(*body)); });
  for (const Body* body : shown_) body->transform().Show(Between(*body, share));
}

Pose Simulation::DrawnPose(const Object& object) const {
  Ref<Body> body = object.Get<Body>();
  Pose local = body && IsBetweenSteps(*body) ? Between(*body, drawn_share_)
                                             : object.transform().local_pose();
  Ref<Object> parent = object.parent();
  return parent ? DrawnPose(*parent) * local : local;
}

vec2 DrawnPosition(const Transform& thing) {
  return Simulation::Get().DrawnPose(thing.object()).position;
}
void SetDrawnShare(float share) { Simulation::Get().SetDrawnShare(share); }

void Simulation::ShowTruth() {
  for (const Body* body : shown_) {
    Pose local = body->transform().local_pose();
    local.position = vec3(body->after_.position, local.position.z);
    local.angle = body->after_.angle;
    body->transform().Show(local);
  }
}
