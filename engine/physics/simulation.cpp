#include "engine/physics/simulation.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"

namespace {

constexpr int kVelocityRounds = 8, kPositionRounds = 3;
// What differs by less is the same place: otherwise rounding would keep everything awake.
constexpr float kSamePlace = 0.0001f, kSameAngle = 0.01f;
constexpr float kStill = 0.001f;      // slower than this is standing still, and reads as 0
constexpr float kLeastBevel = 0.01f;  // the library merges corners that are closer together
constexpr float kLeastMass = 0.0001f;
constexpr float kBareInertia = 0.1f;  // per mass, of a body without a solid collider

b2Vec2 To(vec2 v) { return {v.x, v.y}; }
vec2 From(b2Vec2 v) { return {v.x, v.y}; }

// The turn from one angle to another, by the shorter way.
float Turn(float from, float to) { return std::remainder(to - from, 360.0f); }

bool Same(vec2 a, vec2 b) {
  return std::abs(a.x - b.x) <= kSamePlace && std::abs(a.y - b.y) <= kSamePlace;
}
bool Same(const Shape& a, const Shape& b) {
  return Same(a.center, b.center) && Same(a.half, b.half) && Same(a.axis, b.axis);
}

bool Finite(vec2 v) { return std::isfinite(v.x) && std::isfinite(v.y); }

// The library looks for new contacts only after a change of place.
void PutInPlace(b2Body& twin) { twin.SetTransform(twin.GetPosition(), twin.GetAngle()); }

void WakeAround(b2Body& twin) {
  twin.SetAwake(true);
  for (b2ContactEdge* edge = twin.GetContactList(); edge; edge = edge->next)
    edge->other->SetAwake(true);
}

void WriteBox(const Shape& box, vec2 bevel, b2PolygonShape& out) {
  vec2 half = box.half;
  if (std::min(bevel.x, bevel.y) < kLeastBevel || half.x <= bevel.x || half.y <= bevel.y) {
    out.SetAsBox(half.x, half.y, To(box.center), std::atan2(box.axis.y, box.axis.x));
    return;
  }
  vec2 in = half - bevel;
  const vec2 corners[] = {{half.x, in.y},   {in.x, half.y},   {-in.x, half.y}, {-half.x, in.y},
                          {-half.x, -in.y}, {-in.x, -half.y}, {in.x, -half.y}, {half.x, -in.y}};
  b2Vec2 points[8];
  for (int i = 0; i < 8; ++i)
    points[i] = To(Shape{corners[i]}.PlacedAt(box.center, box.axis).center);
  out.Set(points, 8);
}

}  // namespace

Simulation& Simulation::Get() {
  static auto* simulation = new Simulation;
  return *simulation;
}

Simulation::Simulation() : world_({0, Physics::kGravity}) {
  meeting_.fill(~0u);
  world_.SetContactFilter(this);
  world_.SetContactListener(&touches_);
  b2BodyDef def;
  ground_ = world_.CreateBody(&def);
}

bool Simulation::ShouldCollide(b2Fixture* a, b2Fixture* b) {
  auto* one = reinterpret_cast<Collider*>(a->GetUserData().pointer);
  auto* other = reinterpret_cast<Collider*>(b->GetUserData().pointer);
  return one->on_ && other->on_ && meeting(*one, *other);
}

// ---- who takes part ------------------------------------------------------------------------

void Simulation::Add(Body& body) {
  // A body that comes back begins at rest; a velocity that was written meanwhile counts.
  if (body.velocity == body.known_velocity_) body.velocity = vec2(0);
  if (body.spin == body.known_spin_) body.spin = 0;
  body.known_velocity_ = vec2(0);
  body.known_spin_ = 0;

  b2BodyDef def;
  def.type = body.kinematic ? b2_kinematicBody : b2_dynamicBody;
  body.twin_ = world_.CreateBody(&def);
  body.known_place_ = body.known_twin_place_ = {};
  Written(body);
  body.was_awake_ = true;
  body.weighed_ = false;
  bodies_.push_back(&body);
  disordered_ = true;
  object_search::Walk(body.object(), Include::Everything, [this](const Object& object) {
    for (Component* component : object.components())
      if (component->type().Is(TypeOf<Collider>())) Unsettled(static_cast<Collider&>(*component));
    return false;
  });
}

void Simulation::Remove(Body& body) {
  if (!body.twin_) return;
  for (Collider* collider : body.colliders_) {
    Withdraw(*collider);
    Unsettled(*collider);
  }
  for (b2JointEdge* edge = body.twin_->GetJointList(); edge; edge = edge->next)
    reinterpret_cast<HingeJoint*>(edge->joint->GetUserData().pointer)->joint_ = nullptr;
  world_.DestroyBody(body.twin_);
  body.twin_ = nullptr;
  std::erase(bodies_, &body);
  std::erase(shown_, &body);
  if (body.written_) std::erase(written_, &body);
  body.written_ = false;
}

void Simulation::Remove(HingeJoint& joint) {
  if (joint.joint_) world_.DestroyJoint(joint.joint_);
  joint.joint_ = nullptr;
  std::erase(joints_, &joint);
}

void Simulation::Forget(Collider& collider) {
  Withdraw(collider);
  touches_.Tell();
  overlaps_.Forget(collider);
  if (collider.body_) std::erase(collider.body_->colliders_, &collider);
  if (collider.unsettled_) std::erase(unsettled_, &collider);
  if (collider.switched_) std::erase(switched_, &collider);
}

void Simulation::SetMeeting(int a, int b, bool meet) {
  if (meeting(a, b) == meet) return;
  meeting_[a] ^= 1u << b;
  if (a != b) meeting_[b] ^= 1u << a;
  for (const Ref<Collider>& collider : FindAll<Collider>()) {
    if (collider->object().layer() != a) continue;
    collider->sorted_ = false;
    Switched(*collider);
  }
}

// ---- what changed --------------------------------------------------------------------------

void Simulation::Written(Body& body) {
  if (body.written_ || !body.twin_) return;
  body.written_ = true;
  written_.push_back(&body);
}

void Simulation::Unsettled(Collider& collider) {
  if (collider.unsettled_ || !collider.number_) return;
  collider.unsettled_ = true;
  unsettled_.push_back(&collider);
}

void Simulation::Switched(Collider& collider) {
  if (collider.switched_) return;
  collider.switched_ = true;
  switched_.push_back(&collider);
}

void Simulation::SettleAll() {
  if (moving_) return;  // whoever asks hears of a move that the simulation is still writing down
  for (size_t i = 0; i < written_.size(); ++i) Settle(*written_[i]);
  written_.clear();
  for (size_t i = 0; i < unsettled_.size(); ++i) {
    unsettled_[i]->unsettled_ = false;
    Settle(*unsettled_[i]);
  }
  unsettled_.clear();
}

void Simulation::Settle(Body& body) {
  const Pose& pose = body.transform().pose();
  vec2 position = pose.position;
  if (!Finite(position) || !std::isfinite(pose.angle)) {
    Log::Error(body.object().path(), " was put at a place that is no number");
    Pose back = pose;
    back.position = vec3(body.known_place_.position, 0);
    back.angle = body.known_place_.angle;
    back.tilted = false;
    body.transform().SetPose(back);
    body.transform().pose();  // read, or it wouldn't tell of its next move
    body.written_ = false;
    return;
  }
  body.written_ = false;
  if (pose.scale != body.known_scale_ || pose.tilted != body.known_tilted_) {
    body.known_scale_ = pose.scale;
    body.known_tilted_ = pose.tilted;
    for (Collider* collider : body.colliders_) Unsettled(*collider);
  }
  Body::Place& known = body.known_place_;
  if (Same(position, known.position) && std::abs(Turn(known.angle, pose.angle)) <= kSameAngle)
    return;
  known = {position, pose.angle};
  // The library counts whole turns, and joints rely on that.
  float angle = Radians(pose.angle), turns = body.twin_->GetAngle() - angle;
  angle += turns - std::remainder(turns, 2 * b2_pi);
  body.twin_->SetTransform(To(position), angle);
  body.known_twin_place_ = {position, angle};
  WakeAround(*body.twin_);
  overlaps_.Moved(body);
}

void Simulation::Settle(Collider& collider) {
  collider.transform().pose();  // read, or it wouldn't tell of its next move
  Body* home = collider.body_;
  bool present = collider.object().active();
  if (present) {
    home = nullptr;
    for (const Object* o = &collider.object(); o && !home; o = o->parent().get())
      for (Component* component : o->components())
        if (!home && component->type().Is(TypeOf<Body>()) && static_cast<Body*>(component)->twin_)
          home = static_cast<Body*>(component);
  }
  bool solid = collider.fixture_ != nullptr;
  if (collider.in_play() && (!present || home != collider.body_ || solid == collider.trigger))
    Withdraw(collider);
  if (!present) return;
  if (home != collider.body_) {
    if (collider.body_) std::erase(collider.body_->colliders_, &collider);
    if (home) home->colliders_.push_back(&collider);
    collider.body_ = home;
  }
  if (collider.layer_ != collider.object().layer()) {
    if (collider.proxy_ >= 0) Withdraw(collider);
    collider.layer_ = collider.object().layer();
    collider.sorted_ = false;
    Switched(collider);
  }
  PutIntoPlay(collider);
}

// Where the collider is in its body's frame: from one object to the next, so that nothing changes
// while all of them move together.
Shape Simulation::ShapeInFrame(const Collider& collider) {
  if (!collider.body_) return collider.world_shape();
  const Object& top = collider.body_->object();
  const Pose& world = top.transform().pose();
  Pose frame;
  frame.scale = world.scale;
  if (world.tilted) {
    Pose upright;
    upright.angle = world.angle;
    frame.Turn(glm::conjugate(upright.full_rotation()) * world.rotation);
  }
  Pose below;
  for (const Object* o = &collider.object(); o != &top; o = o->parent().get())
    below = o->transform().local_pose() * below;
  return collider.ShapeAt(frame * below);
}

// Gives the collider its place in the library, or writes its new shape over the old one there: that
// leaves contacts and sleep as they are.
void Simulation::PutIntoPlay(Collider& collider) {
  Shape shape = ShapeInFrame(collider);
  if (!Finite(shape.center) || !Finite(shape.half))
    return Log::Error(collider.object().path(), " has a collider whose place is no number");
  bool fresh = !collider.in_play();
  if (fresh) collider.on_ = collider.active();
  if (!fresh && Same(shape, collider.shape_) && !collider.rewritten_) return;
  collider.shape_ = shape;
  collider.rewritten_ = false;
  overlaps_.Moved(collider);
  if (collider.trigger) return fresh ? overlaps_.Add(collider) : overlaps_.Move(collider);

  b2PolygonShape box;
  b2CircleShape circle;
  if (shape.circle) {
    circle.m_p = To(shape.center);
    circle.m_radius = shape.half.x;
  } else {
    WriteBox(shape, collider.own_bevel() * vec2(glm::abs(collider.transform().scale())), box);
  }
  if (fresh) {
    b2BodyDef ground;
    b2FixtureDef def;
    def.shape = shape.circle ? static_cast<b2Shape*>(&circle) : &box;
    def.userData.pointer = reinterpret_cast<uintptr_t>(&collider);
    def.friction = collider.friction;
    b2Body* carrier = collider.body_ ? collider.body_->twin_ : world_.CreateBody(&ground);
    collider.fixture_ = carrier->CreateFixture(&def);
  } else {
    b2Shape* old = collider.fixture_->GetShape();
    if (shape.circle) static_cast<b2CircleShape&>(*old) = circle;
    else static_cast<b2PolygonShape&>(*old) = box;
  }
  b2Body& carrier = *collider.fixture_->GetBody();
  if (collider.fixture_->GetFriction() != collider.friction) {
    collider.fixture_->SetFriction(collider.friction);
    for (b2ContactEdge* edge = carrier.GetContactList(); edge; edge = edge->next)
      edge->contact->ResetFriction();
  }
  PutInPlace(carrier);
  WakeAround(carrier);
  if (collider.body_) collider.body_->weighed_ = false;
}

void Simulation::Withdraw(Collider& collider) {
  if (collider.proxy_ >= 0) overlaps_.Remove(collider);
  if (collider.fixture_) {
    b2Body* carrier = collider.fixture_->GetBody();
    WakeAround(*carrier);
    if (collider.body_) carrier->DestroyFixture(collider.fixture_);
    else world_.DestroyBody(carrier);
    collider.fixture_ = nullptr;
    if (collider.body_) collider.body_->weighed_ = false;
  }
  if (!collider.overlapped_.empty()) overlaps_.Moved(collider);
}

// ---- a step --------------------------------------------------------------------------------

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
  std::stable_sort(bodies_.begin(), bodies_.end(),
                   [](const Body* a, const Body* b) { return a->depth_ < b->depth_; });
}

// Brings what the body's fields say to its twin.
void Simulation::Prepare(Body& body) {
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

  if (!Finite(body.velocity) || !std::isfinite(body.spin)) {
    Log::Error(body.object().path(), " was given a velocity that is no number");
    body.velocity = body.known_velocity_;
    body.spin = body.known_spin_;
  }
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
    if (!collider->fixture_) continue;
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
  const Pose& pose = transform.pose();
  body.known_place_ = {pose.position, pose.angle};
  body.known_twin_place_ = now;
  body.after_ = {local.position, local.angle};
  shown_.push_back(&body);
}

// ---- drawing -------------------------------------------------------------------------------

void Simulation::ShowBetweenSteps(float share) {
  // What was put somewhere since its last step is drawn where it was put.
  std::erase_if(shown_, [](const Body* body) {
    const Pose& local = body->transform().local_pose();
    return vec2(local.position) != body->after_.position || local.angle != body->after_.angle;
  });
  for (const Body* body : shown_) {
    Pose local = body->transform().local_pose();
    local.position =
        vec3(Lerp(body->before_.position, body->after_.position, share), local.position.z);
    local.angle =
        FoldDegrees(body->before_.angle + share * Turn(body->before_.angle, body->after_.angle));
    body->transform().Show(local);
  }
}

void Simulation::ShowTruth() {
  for (const Body* body : shown_) {
    Pose local = body->transform().local_pose();
    local.position = vec3(body->after_.position, local.position.z);
    local.angle = body->after_.angle;
    body->transform().Show(local);
  }
}
