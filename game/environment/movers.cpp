/*
 * Moves objects a little each frame, in ways that do not depend on each other: between two places,
 * to a point, after a target, around the middle of an eye, and up or down. Steps are scaled by the
 * frame's time. Some keep their progress as a share of a fixed way, others take a share of what is
 * left and so slow down as they come near.
 */
#include "game/environment/movers.h"

#include "engine/log.h"
#include "engine/random.h"
#include "engine/time/time.h"

COMPONENTS(LerpMove, LerpTo, FollowTransform, LookAtObject, SimpleMovement);

namespace {
constexpr float kReached = 1;  // sideways
}

// ---- between two places

void LerpMove::LerpMoveStart() {
  GetPositions();
  StopMovement();
}

void LerpMove::GetPositions() {
  if (!positionsHolder || positionsHolder->object().children().size() < 2)
    return Log::Error(object().path(),
                      " needs a positionsHolder with a child at its start and one at its end");
  // Both places are copied in world space before the holder goes, so later frames don't need it.
  for (int i = 0; i < 2; ++i)
    positions[i] = positionsHolder->object().Child(i)->transform().position();
  Destroy(positionsHolder->object());
}

void LerpMove::StopMovement() {
  moveState = STOP;
  actualSpeed = 0;
}

void LerpMove::LerpMoveUpdate() {
  if (MovingForward()) Move(1, moveForwardSpeed);
  else if (MovingBackWard()) Move(-1, moveBackWardSpeed);
}

void LerpMove::Move(float direction, float speed) {
  float end = direction > 0 ? 1 : 0;
  if (lerpIndex == end) return;
  actualSpeed = std::clamp(actualSpeed + acceleration * Time::delta(), 0.0f, speed);
  float distance = glm::distance(positions[0], positions[1]);
  lerpIndex =
      distance > 0 ? Clamp01(lerpIndex + actualSpeed * Time::delta() * direction / distance) : end;
  if (movingParent) movingParent->SetPosition(Lerp(positions[0], positions[1], lerpIndex));
  if (lerpIndex != end) return;
  // Turning back keeps the speed, which the next frame clamps to the backward limit. Without
  // pingPongToStart the state stays MOVE_FORWARD, and the check at the top lets later frames do
  // nothing.
  if (direction < 0) StopMovement();
  else if (pingPongToStart) StartBackwardMove();
}

// ---- to a point

// A second way begins where the first one ended: at its target.
void LerpTo::Frame() {
  if (!lerp || !lerpTransform || !lerpToPoint) return;
  lerp_index_ = Clamp01(lerp_index_ + Time::delta() * lerpSpeed);
  lerpTransform->SetPosition(Lerp(startPoint, lerpToPoint->position(), lerp_index_));
  // Clamp01 gives exactly 1 at the end, so comparing floats for equality works here.
  lerp = lerp_index_ != 1;
}

// ---- after something

void FollowTransform::SetTheTransform(Ref<Transform> myFollowTransform, float followSpeed,
                                      bool linearLerpToFollowTransform, float linearLerpSpeed,
                                      bool stopLinearWhenTargetReached) {
  target_ = myFollowTransform;
  speed_ = followSpeed;
  straight_ = linearLerpToFollowTransform;
  straight_speed_ = linearLerpSpeed;
  straight_until_reached_ = stopLinearWhenTargetReached;
}

bool FollowTransform::TargetReached() const {
  // Height is ignored: a target far above still counts as reached when x differs by less than 1.
  return target_ && std::abs(transform().position().x - target_->position().x) < kReached;
}

void FollowTransform::Frame() {
  if (!target_) return;
  if (!straight_) {
    // The share is of what is left: at speed 2, a frame of 0.1 seconds covers a fifth of it.
    transform().SetPosition(
        Lerp(transform().position(), target_->position(), Time::delta() * speed_));
    return;
  }
  straight_index_ += Time::delta() * straight_speed_;
  transform().SetPosition(Lerp(start_, target_->position(), straight_index_));
  // Once near, it eases after the target with speed_ from the next frame on.
  if (straight_until_reached_ && TargetReached()) straight_ = false;
}

void LookAtObject::Frame() {
  if (!eyeCenter) return;
  vec3 middle = eyeCenter->position(), place = transform().position();
  float share = Time::delta() * lookSpeed;
  if (!activateLookAt || !lookAtTransform)
    return transform().SetPosition(Lerp(place, middle, share));
  vec3 aim = lookAtTransform->position() + vec3(0, lookAtObjectHeightCorrection, 0);
  // The step is taken first and measured from the middle afterwards, so the limit below holds for
  // the place it really gets.
  vec3 look = Lerp(place, aim, share) - middle;
  float away = glm::length(look);
  transform().SetPosition(middle + (away > radius ? look * (radius / away) : look));
}

// ---- up or down

void SimpleMovement::Start() {
  if (destroy) Destroy(masterObject, destroyTime);
}
void SimpleMovement::Frame() {
  if (!verticalLocalMovement) return;
  vec3 place = transform().local_position();
  // Local height, so it still moves along with its parent.
  place.y += Time::delta() * verticalSpeed;
  transform().SetLocalPosition(place);
}
void SimpleMovement::SetRandomVerticalSpeed(float min, float max) {
  verticalSpeed = Random::Real(min, max);
}
void SimpleMovement::SetRandomEulerAnglesInZ(float min, float max) {
  if (masterObject) masterObject->transform().SetAngle(Random::Real(min, max));
}
void SimpleMovement::Set2DRandomScale(float min, float max) {
  float scale = Random::Real(min, max);
  // One number for both axes keeps the proportions.
  if (masterObject) masterObject->transform().SetLocalScale(vec3(scale, scale, 1));
}
