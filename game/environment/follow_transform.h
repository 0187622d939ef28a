// Goes after another object: straight to it from where it began, and once it is there, ever more
// slowly.
#pragma once
#include "engine/object/object.h"

class FollowTransform : public Component {
 public:
  // Speeds are shares of the way, a second.
  void SetTheTransform(Ref<Transform> myFollowTransform, float linearLerpSpeed, float followSpeed);
  void ResetTheTransform() { target_ = nullptr; }  // it has lost it
  bool TargetReached() const;                      // sideways

  void Start() override { start_ = transform().position(); }
  void Frame() override;

 private:
  Ref<Transform> target_;
  vec3 start_{0};
  bool straight_ = false;  // it hasn't reached it yet
  float straight_speed_ = 0, straight_index_ = 0;
  float speed_ = 0;  // from then on

  BOOST_DESCRIBE_CLASS(FollowTransform, (Component), (ResetTheTransform), (), ())
};
