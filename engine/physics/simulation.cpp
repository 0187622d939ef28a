/*
 * Keeps twins of bodies and colliders in the physics library's world and brings them in line with
 * transforms and fields. Changes are first noted in lists, with a flag on the component against
 * listing it twice. SettleAll then works off the written bodies and after them the unsettled
 * colliders: each present collider finds its body and goes into the world as a fixture, or into
 * the overlaps' tree as a trigger. Withdraw takes it out again, and has to run while the collider
 * still knows its old body and layer.
 */
#include "engine/physics/simulation.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/physics/numbers.h"
#include "engine/physics/physics.h"

namespace {

constexpr float kLeastBevel = 0.01f;  // the library merges corners that are closer together

bool SameShape(const Shape& a, const Shape& b) {
  return Same(a.center, b.center) && Same(a.half, b.half) && Same(a.axis, b.axis);
}

// The library doesn't simulate sleeping bodies, so one that rests on this twin would stay hanging
// when the twin moves or goes. Its neighbours are woken with it.
void WakeAround(b2Body& twin) {
  twin.SetAwake(true);
  for (b2ContactEdge* edge = twin.GetContactList(); edge; edge = edge->next)
    edge->other->SetAwake(true);
}

void WriteBox(const Shape& box, vec2 bevel, b2PolygonShape& out) {
  vec2 half = box.half;
  // A bevel as large as half the box would leave a side without length, so such a box stays plain,
  // as does one whose bevel is too small for the library.
  if (std::min(bevel.x, bevel.y) < kLeastBevel || half.x <= bevel.x || half.y <= bevel.y) {
    out.SetAsBox(half.x, half.y, To(box.center), std::atan2(box.axis.y, box.axis.x));
    return;
  }
  vec2 in = half - bevel;
  // Each corner becomes two points: half (1, 0.5) with a bevel of 0.1 gives (1, 0.4) and (0.9,
  // 0.5) for the first.
  const vec2 corners[] = {{half.x, in.y},   {in.x, half.y},   {-in.x, half.y}, {-half.x, in.y},
                          {-half.x, -in.y}, {-in.x, -half.y}, {in.x, -half.y}, {half.x, -in.y}};
  b2Vec2 points[8];
  for (int i = 0; i < 8; ++i)
    points[i] = To(Shape{corners[i]}.PlacedAt(box.center, box.axis).center);
  out.Set(points, 8);
}

}  // namespace

Simulation& Simulation::Get() {
  // It is never deleted, so it still stands while other static objects are destroyed at exit.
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

void Simulation::BeginAnew() {
  // The one body allowed here is ground_, which the constructor makes.
  bool empty = bodies_.empty() && world_.GetBodyCount() == 1 && !overlaps_.layers().bits;
  if (!empty) return;
  // It is built again at the same address, so references from Get() stay good. All layers meet
  // again afterwards, which is why Physics::Open sets the project's layers after this call.
  this->~Simulation();
  new (this) Simulation;
}

// The library asks this in place of its own filter. A collider that is switched off can thus keep
// its fixture and still touch nothing.
bool Simulation::ShouldCollide(b2Fixture* a, b2Fixture* b) {
  const Collider &one = ColliderOf(*a), &other = ColliderOf(*b);
  return one.on_ && other.on_ && meeting(one, other);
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
  // The old places belonged to an earlier twin. If they were kept, Settle could take the new twin
  // to be there already and not move it.
  body.known_place_ = body.known_twin_place_ = {};
  Written(body);
  body.was_awake_ = true;
  body.weighed_ = false;
  bodies_.push_back(&body);
  disordered_ = true;
  // Colliders on this object and below may now have this body as their nearest one, so they look
  // for it again.
  object_search::Walk(body.object(), Include::Everything, [this](const Object& object) {
    for (Component* component : object.components())
      if (auto* collider = As<Collider>(component)) Unsettled(*collider);
    return false;
  });
}

void Simulation::Remove(Body& body) {
  if (!body.twin_) return;
  for (Collider* collider : body.colliders_) {
    // Done while the twin still exists: the library frees the fixtures with their body, and
    // fixture_ would point at freed memory.
    Withdraw(*collider);
    Unsettled(*collider);
  }
  // The library destroys a body's joints along with it, so the hinges let go of theirs first.
  for (b2JointEdge* edge = body.twin_->GetJointList(); edge; edge = edge->next)
    reinterpret_cast<HingeJoint*>(edge->joint->GetUserData().pointer)->joint_ = nullptr;
  world_.DestroyBody(body.twin_);
  body.twin_ = nullptr;
  std::erase(bodies_, &body);
  std::erase(shown_, &body);
  body.stepped_ = false;
  if (body.written_) std::erase(written_, &body);
  body.written_ = false;
}

void Simulation::Remove(HingeJoint& joint) {
  if (joint.joint_) world_.DestroyJoint(joint.joint_);
  joint.joint_ = nullptr;
  std::erase(joints_, &joint);
}

void Simulation::Forget(Collider& collider) {
  collider.number_ = 0;  // whatever is asked or moved by those who hear of it, it doesn't come back
  // Taking out the fixture can end contacts, which touches_ hears of as the world's listener.
  // Telling comes before the collider leaves the lists, and with number_ at 0 no handler can put
  // it back on unsettled_ or switched_.
  Withdraw(collider);
  touches_.Tell();
  overlaps_.Forget(collider);
  if (collider.body_) std::erase(collider.body_->colliders_, &collider);
  if (collider.unsettled_) std::erase(unsettled_, &collider);
  if (collider.switched_) std::erase(switched_, &collider);
}

void Simulation::SetMeeting(int a, int b, bool meet) {
  // The bits below are flipped, not set, so this is right only when the answer really changes.
  if (meeting(a, b) == meet) return;
  meeting_[a] ^= 1u << b;
  // For a layer with itself, a second flip would undo the first.
  if (a != b) meeting_[b] ^= 1u << a;
  // Going through layer a is enough, as one side of every affected pair is in it.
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
  if (collider.switched_ || !collider.number_) return;
  collider.switched_ = true;
  switched_.push_back(&collider);
}

void Simulation::SettleAll() {
  if (moving_) return;  // whoever asks hears of a move that the simulation is still writing down
  // Bodies come first: a new scale or tilt unsettles their colliders, which are then settled in
  // the same call.
  for (size_t i = 0; i < written_.size(); ++i) Settle(*written_[i]);
  written_.clear();
  for (size_t i = 0; i < unsettled_.size(); ++i) {
    // Cleared before settling, so a change that comes in meanwhile lists the collider again; the
    // loop goes by index and reads the size anew, and so still reaches it.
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
    // written_ is still set here, so if this move is reported, the body isn't listed a second
    // time.
    body.transform().SetPose(back);
    body.transform().pose();  // read, or it wouldn't tell of its next move
    body.written_ = false;
    return;
  }
  body.written_ = false;
  // Scale and tilt are part of the colliders' shapes in the body's frame; a plain move or turn
  // isn't, and leaves them alone.
  if (pose.scale != body.known_scale_ || pose.tilted != body.known_tilted_) {
    body.known_scale_ = pose.scale;
    body.known_tilted_ = pose.tilted;
    for (Collider* collider : body.colliders_) Unsettled(*collider);
  }
  Body::Place& known = body.known_place_;
  // The comparison is with the last place that was passed on, so small moves add up until they
  // count. Angles go by the shorter way: 359.995 is the same as 0.
  if (Same(position, known.position) && std::abs(Turn(known.angle, pose.angle)) <= kSameAngle)
    return;
  known = {position, pose.angle};
  // The library counts whole turns, and joints rely on that.
  float angle = Radians(pose.angle), turns = body.twin_->GetAngle() - angle;
  // Picks the whole turns that bring the angle nearest to the twin's. In degrees, with the twin at
  // 370 and the pose at 20, the difference is 350, its remainder -10, and the new angle 20 + 360 =
  // 380.
  angle += turns - std::remainder(turns, 2 * b2_pi);
  body.twin_->SetTransform(To(position), angle);
  body.known_twin_place_ = {position, angle};
  WakeAround(*body.twin_);
  overlaps_.Moved(body);
}

void Simulation::Settle(Collider& collider) {
  if (!collider.number_) return;
  collider.transform().pose();  // read, or it wouldn't tell of its next move
  Body* home = collider.body_;
  bool present = collider.object().active();
  if (present) {
    // The nearest body that has a twin wins, from the collider's own object upwards; without one
    // the collider stands in the world by itself.
    home = nullptr;
    for (const Object* o = &collider.object(); o && !home; o = o->parent().get())
      for (Component* component : o->components())
        if (auto* body = As<Body>(component); body && body->twin_ && !home) home = body;
  }
  bool solid = collider.fixture_ != nullptr;
  // Besides leaving or changing its body, a collider has to come out when it changes kind: one
  // with a fixture that is now a trigger, or one without that is now solid. This precedes the
  // change of body_, by which Withdraw decides what to destroy.
  if (collider.in_play() && (!present || home != collider.body_ || solid == collider.trigger))
    Withdraw(collider);
  if (!present) return;
  if (home != collider.body_) {
    if (collider.body_) std::erase(collider.body_->colliders_, &collider);
    if (home) home->colliders_.push_back(&collider);
    collider.body_ = home;
  }
  if (collider.layer_ != collider.object().layer()) {
    // The overlaps count triggers by layer_, so a trigger leaves under its old layer and is added
    // again under the new one.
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
  // The body's place and upright turn are left to the twin. Scale and tilt, which the library
  // doesn't know, go into the shape itself.
  Pose frame;
  frame.scale = world.scale;
  if (world.tilted) {
    Pose upright;
    upright.angle = world.angle;
    // What is left of the rotation once the upright turn is taken out.
    frame.Turn(glm::conjugate(upright.full_rotation()) * world.rotation);
  }
  Pose below;
  // Each parent's pose goes in front of what was gathered so far. For a collider on the body's own
  // object the loop doesn't run.
  for (const Object* o = &collider.object(); o != &top; o = o->parent().get())
    below = o->transform().local_pose() * below;
  return collider.ShapeAt(frame * below);
}

// Gives the collider its place in the library, or writes its new shape over the old one there: that
// leaves contacts and sleep as they are.
void Simulation::PutIntoPlay(Collider& collider) {
  Shape shape = ShapeInFrame(collider);
  // A collider that is already in play keeps its last good shape.
  if (!Finite(shape.center) || !Finite(shape.half))
    return Log::Error(collider.object().path(), " has a collider whose place is no number");
  bool fresh = !collider.in_play();
  if (fresh) collider.on_ = collider.active();
  // Writing the same shape again would wake the body and its neighbours for nothing, so only
  // rewritten_ gets past this.
  if (!fresh && SameShape(shape, collider.shape_) && !collider.rewritten_) return;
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
  float friction = IsNumber(collider.friction) ? std::max(collider.friction, 0.0f) : 0;
  if (fresh) {
    b2BodyDef ground;
    b2FixtureDef def;
    def.shape = shape.circle ? static_cast<b2Shape*>(&circle) : &box;
    def.userData.pointer = reinterpret_cast<uintptr_t>(&collider);
    def.friction = friction;
    // A solid collider without a body gets a static one of its own, which Withdraw destroys with
    // it.
    b2Body* carrier = collider.body_ ? collider.body_->twin_ : world_.CreateBody(&ground);
    collider.fixture_ = carrier->CreateFixture(&def);
  } else {
    b2Shape* old = collider.fixture_->GetShape();
    if (shape.circle) static_cast<b2CircleShape&>(*old) = circle;
    else static_cast<b2PolygonShape&>(*old) = box;
  }
  b2Body& carrier = *collider.fixture_->GetBody();
  if (collider.fixture_->GetFriction() != friction) {
    collider.fixture_->SetFriction(friction);
    // A contact keeps the friction it was made with, so those that exist must be told to mix it
    // anew.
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
    // This has to come before the fixture is destroyed, as its contacts go with it and the
    // neighbours could no longer be found.
    WakeAround(*carrier);
    if (collider.body_) carrier->DestroyFixture(collider.fixture_);
    else world_.DestroyBody(carrier);
    collider.fixture_ = nullptr;
    if (collider.body_) collider.body_->weighed_ = false;
  }
  // Known pairs aren't parted here. The next look ends them if the collider is still out; if it
  // was put back by then and still overlaps, they can go on without an exit.
  if (!collider.overlapped_.empty()) overlaps_.Moved(collider);
}
