/*
 * Moves an object towards another, frame by frame. The eased way starts from where it is now and
 * covers a share of what is left; the straight way measures from start_, with straight_ as the
 * share done. Frame can change from straight to eased once the goal is near.
 */
#include "game/environment/follow_transform.h"

#include "engine/time/time.h"

COMPONENTS(FollowTransform);

namespace {
constexpr float kReached = 1;  // unit, sideways
}

void FollowTransform::SetTheTransform(Ref<Transform> myFollowTransform, float followSpeed,
                                      bool linearLerpToFollowTransform, float linearLerpSpeed,
                                      bool stopLinearWhenTargetReached) {
  theTransform = myFollowTransform;
  myFollowSpeed = followSpeed;
  myLinearLerpToFollowTransform = linearLerpToFollowTransform;
  myLinearLerpSpeed = linearLerpSpeed;
  myStopLinearWhenTargetReached = stopLinearWhenTargetReached;
}

bool FollowTransform::TargetReached() const {
  return theTransform && std::abs(transform().position().x - theTransform->position().x) < kReached;
}

void FollowTransform::Frame() {
  if (!theTransform) return;
  vec3 goal = theTransform->position();
  if (!myLinearLerpToFollowTransform)
    return transform().SetPosition(
        Lerp(transform().position(), goal, Time::delta() * myFollowSpeed));
  // At a speed of 0.5 this takes two seconds to reach 1, however far away the goal is.
  straight_ += Time::delta() * myLinearLerpSpeed;
  transform().SetPosition(Lerp(start_, goal, straight_));
  if (myStopLinearWhenTargetReached && TargetReached()) myLinearLerpToFollowTransform = false;
}
