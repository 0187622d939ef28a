#include "game/environment/follow_transform.h"

#include "engine/time/time.h"

COMPONENTS(FollowTransform);

namespace {
constexpr float kReached = 1;  // unit, sideways
}

void FollowTransform::SetTheTransform(Ref<Transform> myFollowTransform, float linearLerpSpeed,
                                      float followSpeed) {
  target_ = myFollowTransform;
  straight_ = true;
  straight_speed_ = linearLerpSpeed;
  speed_ = followSpeed;
}

bool FollowTransform::TargetReached() const {
  return target_ && std::abs(transform().position().x - target_->position().x) < kReached;
}

void FollowTransform::Frame() {
  if (!target_) return;
  if (!straight_) {
    transform().SetPosition(
        Lerp(transform().position(), target_->position(), Time::delta() * speed_));
    return;
  }
  straight_index_ += Time::delta() * straight_speed_;
  transform().SetPosition(Lerp(start_, target_->position(), straight_index_));
  if (TargetReached()) straight_ = false;
}
