/*
 * Breaks a bridge by letting its bodies loose after random delays, so that they don't all fall at
 * once. HingeJointRelease gathers its children at the end of a frame after Start, and until then a
 * release finds nothing to break. Planks are set swinging and time their own drop once they pass
 * the limit of their hinge; other hinged parts free the body of their parent; what has neither a
 * hinged part nor a body gets a body of its own.
 */
#include "game/environment/bridge.h"

#include "engine/log.h"
#include "engine/random.h"
#include "game/foundation/instantiation.h"

COMPONENTS(HingeJointPhysics, HingeJointRelease);

namespace {

// ---- when they drop: seconds, at least and at most
constexpr vec2 kPlankDrops{0.01f, 0.05f};  // once it has swung too far
constexpr vec2 kPartDrops{0.2f, 1};        // what hangs by a hinge
constexpr vec2 kRestDrops{0.8f, 1.5f};     // all else

constexpr float kRestGravity = 3;            // times as heavy as usual
constexpr vec3 kSecondDust{-0.5f, 0.5f, 0};  // from the first
constexpr int kDustOrder = 10;

}  // namespace

// ---- a part that hangs

void HingeJointPhysics::Start() {
  body_ = object().Get<Body>();
  hinge_ = object().Get<HingeJoint>();
  if (object().parent()) main_body_ = object().parent()->Get<Body>();
}

void HingeJointPhysics::Swing() {
  if (!body_) return;
  body_->fixedAngle = false;
  body_->Wake();
}

void HingeJointPhysics::Frame() {
  // While fixedAngle is set a plank is still held and isn't measured; Swing clears it.
  if (!is_plank() || angle_reached_ || !body_ || !hinge_ || body_->fixedAngle) return;
  // Only sizes are compared, so it may swing either way: with a limit of -40 it has gone too far
  // at 41 or -41, but not at 40.
  if (std::abs(hinge_->angle()) <= std::abs(hinge_->maxAngle)) return;
  angle_reached_ = true;
  CallIn(Random::Real(kPlankDrops.x, kPlankDrops.y), &HingeJointPhysics::ReleasePlanks);
}

// Parts that share a parent each set a timer, and the shortest one lets it fall.
void HingeJointPhysics::RandomTimedMainRigidBodyRelease() {
  CallIn(Random::Real(kPartDrops.x, kPartDrops.y), &HingeJointPhysics::ReleaseMainRigidBody);
}
void HingeJointPhysics::ReleaseMainRigidBody() {
  if (main_body_) main_body_->kinematic = false;
}
void HingeJointPhysics::ReleasePlanks() {
  hinge_->useLimits = false;
  ReleaseMainRigidBody();
}

// ---- the bridge

void HingeJointRelease::Start() {
  if (Ref<Object> marks = object().Child("x_particlePositions")) {
    for (Object* mark : marks->children())
      particle_positions_.push_back(mark->transform().position());
    Destroy(marks);
  } else {
    Log::Error(object().path(), " crumbles nowhere: it has no child \"x_particlePositions\"");
  }
  Run(FindChildren());
}

// The marks are no part of it, and by then they are gone.
Routine HingeJointRelease::FindChildren() {
  co_await EndOfFrame();
  children_.assign(object().children().begin(), object().children().end());
}

void HingeJointRelease::Frame() {
  if (!testRelease) return;
  testRelease = false;
  ReleaseRigidBodys();
  InstantiateParticles();
}

void HingeJointRelease::ReleaseRigidBodys() {
  for (const Ref<Object>& part : children_) {
    if (!part) continue;
    if (Ref<HingeJointPhysics> hanging = part->GetBelow<HingeJointPhysics>()) {
      if (hanging->is_plank()) hanging->Swing();
      else hanging->RandomTimedMainRigidBodyRelease();
    } else if (!part->Get<Body>()) {
      // Whatever has a Body already is left as it is, so a second release neither adds another nor
      // starts another wait.
      Body& body = part->Add<Body>();
      body.gravityScale = kRestGravity;
      // Held in place until its own wait is over.
      body.kinematic = true;
      Run(ReleaseRigidBody(&body, Random::Real(kRestDrops.x, kRestDrops.y)));
    }
  }
}

Routine HingeJointRelease::ReleaseRigidBody(Ref<Body> myRigidBody, float waitTime) {
  co_await Seconds(waitTime);
  if (myRigidBody) myRigidBody->kinematic = false;
}

void HingeJointRelease::InstantiateParticles() {
  using myClasses::ParticleManager::InstatiatePGParticles;
  InstatiatePGParticles({"debris_dust_2"}, particle_positions_, "Foreground_Assets", kDustOrder);
  for (vec3& position : particle_positions_) position += kSecondDust;
  InstatiatePGParticles({"debris_dust_3"}, particle_positions_, "Foreground_Assets", kDustOrder);
}
