/*
 * Runs a rope made of jointed bodies and draws it as one curve. Start gathers the joints, checks
 * them, and fits anchors, drag and angle limits to the line type; the other methods count on that
 * check. Frame redraws the curve while the last body is awake and puts all the bodies to sleep
 * once that end has been slow for long enough. ShrinkRope and SpikesDeath are two ways to end it,
 * and the Configure methods adjust it while it is tuned.
 */
#include "game/environment/rope.h"

#include "engine/graphics/sprite_renderer.h"
#include "engine/log.h"
#include "engine/physics/hinge_joint.h"
#include "engine/random.h"
#include "engine/resources/limits.h"
#include "engine/time/time.h"
#include "game/environment/curves.h"
#include "game/foundation/object_switches.h"
#include "game/foundation/object_tree.h"
#include "game/words/letter_behaviour.h"

COMPONENTS(Rope);
const Limits<Rope> limits{{"curveSamplePoints", 2, 100}};

namespace {

constexpr float kDrag = 0.2f;
constexpr float kDragOfSlit = 2;
constexpr float kAngleLimits[] = {40, 15, 10, 5, 2, 0};  // from the second joint on, to both sides
constexpr float kStir = 0.05f;                           // a force: no rope hangs quite still

// ---- when it sleeps: by itself a long rope takes minutes
constexpr float kStill = 0.2f;     // units a second, if its end is slower
constexpr float kStillFor = 1.5f;  // for so many seconds

// ---- how it ends
constexpr float kShrinkingWidth = 0.1f;    // units, at first
constexpr float kThinnerPerStep = 0.002f;  // units
constexpr float kFallingMass = 1;
constexpr float kFallingGravity = 5;

}  // namespace

void Rope::Start() {
  if (ropeID.empty()) ropeID = object().path();
  ropeJoints = myClasses::ArrayManager::GetChildrenTransforms(object(), true, searchGrandChildren);
  line_ = object().Get<LineRenderer>();
  // All that follows takes front() and back() and subtracts 2 from the joint count, which would
  // wrap round with fewer than two joints.
  if (!IsComplete()) return SetEnabled(false);

  // Ten joints with 4 sample points each give 4 * (10 - 2) = 32 points.
  line_->points.resize(curveSamplePoints * (ropeJoints.size() - 2));
  line_->sortingLayer = "Floor";
  RopeWidth();
  // Replaces the scene's jointDistance, and must do so before ChangeJointsDistance reads it.
  if (lineType == slit) jointDistance = DistanceDivider();
  // A fearTail keeps the anchors, drag and limits that its joints already have.
  if (lineType != fearTail) {
    ChangeJointsDistance();
    ChangeRopeRigidBodys();
    if (!doNotUseLimits) DefineAngleLimits();
  }
  ActivateJointSprites(false);
  ropeLength = ropeJoints.front()->position().y - ropeJoints.back()->position().y;
  if (Ref<Body> end = ropeJoints.back()->object().Get<Body>())
    end->AddForce({Random::Real(-kStir, kStir), 0});
}

bool Rope::IsComplete() const {
  if (line_ && ropeJoints.size() >= 3 && curveSamplePoints >= 2 &&
      !std::ranges::count(ropeJoints, nullptr))
    return true;
  Log::Error(object().path(),
             " is no rope: it needs a LineRenderer, three joints or more that are "
             "numbered from 0, and two curveSamplePoints");
  return false;
}

// Six joints whose ends are 8 units apart give 8 / 4 = 2.
float Rope::DistanceDivider() const {
  return glm::distance(ropeJoints.front()->position(), ropeJoints.back()->position()) /
         static_cast<float>(ropeJoints.size() - 2);
}

// The last joint speaks for all of them.
void Rope::ChangeJointsDistance() {
  Ref<HingeJoint> last = ropeJoints.back()->object().Get<HingeJoint>();
  if (!last || last->anchor.y == jointDistance) return;
  // On a slit the last joint keeps its own anchor; joints 0 and 1 keep theirs on every rope.
  size_t end = ropeJoints.size() - (lineType == slit ? 1 : 0);
  for (size_t i = 2; i < end; ++i)
    if (Ref<HingeJoint> hinge = ropeJoints[i]->object().Get<HingeJoint>())
      hinge->anchor = {0, jointDistance};
}
void Rope::ChangeRopeRigidBodys() {
  float drag = lineType == slit ? kDragOfSlit : kDrag;
  Ref<Body> last = ropeJoints.back()->object().Get<Body>();
  if (!last || last->drag == drag) return;
  for (const Ref<Transform>& joint : ropeJoints)
    if (Ref<Body> body = joint->object().Get<Body>()) body->drag = drag;
}

// It swings widely at its top, and is ever stiffer further down.
void Rope::DefineAngleLimits() {
  // Entry i goes to joint i + 1: a rope of five joints uses 40, 15, 10 and 5. Joints beyond the
  // seventh get no limit here.
  for (size_t i = 0; i < std::size(kAngleLimits) && i + 1 < ropeJoints.size(); ++i) {
    Ref<HingeJoint> hinge = ropeJoints[i + 1]->object().Get<HingeJoint>();
    if (!hinge) continue;
    hinge->useLimits = true;
    hinge->minAngle = -kAngleLimits[i];
    hinge->maxAngle = kAngleLimits[i];
  }
}

void Rope::ActivateJointSprites(bool condition) {
  Ref<SpriteRenderer> first = ropeJoints.front()->object().Get<SpriteRenderer>();
  if (!first || first->enabled() == condition) return;
  for (const Ref<Transform>& joint : ropeJoints)
    if (Ref<SpriteRenderer> sprite = joint->object().Get<SpriteRenderer>())
      sprite->SetEnabled(condition);
}

void Rope::SetRopeWidth(float width) {
  line_->startWidth = line_->endWidth = width;
  // The tuft follows in proportion: width 0.05 on a rope of 0.1 gives it scale 0.5. A ropeWidth of
  // 0 would divide by zero, hence the test.
  if (tuft && ropeWidth > 0) tuft->SetLocalScale(vec2(width / ropeWidth));
}

void Rope::Frame() {
  Ref<Body> end = ropeJoints.back() ? ropeJoints.back()->object().Get<Body>() : nullptr;
  bool asleep = end && end->asleep();
  // drawn_ holds whether the end slept last frame, so the curve is drawn once more as it falls
  // asleep and then left until it wakes.
  if (!asleep || !drawn_) DrawCurve();
  drawn_ = asleep;
  if (end && !asleep) ComeToRest(*end);
}

void Rope::ComeToRest(const Body& end) {
  bool pulled = ropeLetter && ropeLetter->hangingLetter;
  // A hanging letter or a quick end restarts the wait, so the rope sleeps only after 1.5 s without
  // either.
  if (pulled || glm::length(end.velocity) > kStill) moved_at_ = Time::now();
  if (Time::now() - moved_at_ < kStillFor) return;
  for (const Ref<Transform>& joint : ropeJoints)
    if (Ref<Body> body = joint ? joint->object().Get<Body>() : nullptr) body->Sleep();
}

void Rope::DrawCurve() {
  Curves::DrawCurve(*line_, ropeJoints, curveSamplePoints, transform().position().z);
  ropeEndPosition = line_->points.back();
}

// ---- for who tunes it

void Rope::ConfigureRope() {
  if (!IsComplete()) return;
  if (configureRope) {
    RopeWidth();
    ChangeJointsDistance();
    ChangeRopeRigidBodys();
  }
  ActivateJointSprites(configureRope);
}

void Rope::ConfigureRigidBodysSeparately() {
  for (size_t i = 1; i < ropeJoints.size(); ++i) {
    Ref<Body> body = ropeJoints[i]->object().Get<Body>();
    if (!body) continue;
    auto place = static_cast<float>(i);
    // Joint 3 gets gravity 0.1, mass about 0.033 and drag about 3.3; joint 1 gets no gravity at
    // all. Starting at 1 also keeps the divisions below from dividing by zero.
    body->gravityScale = (place - 1) / 20;
    body->mass = 0.1f / place;
    body->drag = 10 / place;
  }
}

// ---- its end

Routine Rope::ShrinkRope() {
  // Colliders go off before the first step, so no hold can begin while it thins. From 0.1 down by
  // 0.002 takes about fifty physics steps, whatever ropeWidth is.
  myClasses::ColliderManager::EnableAll2DColliders(object(), false);
  for (float width = kShrinkingWidth; width > 0; width -= kThinnerPerStep) {
    SetRopeWidth(width);
    co_await PhysicsStep();
  }
}

void Rope::SpikesDeath() {
  for (Object* joint : object().children()) {
    Ref<Body> body = joint->Get<Body>();
    if (!body) continue;
    // A kinematic body ignores gravity, so any joint held that way would stay up without this.
    body->kinematic = false;
    body->mass = kFallingMass;
    body->gravityScale = kFallingGravity;
  }
}
