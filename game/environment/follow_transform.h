// Goes after another object: straight to it from where it began, or ever more slowly.
#pragma once
#include "engine/object/object.h"

class FollowTransform : public Component {
 public:
  void SetTheTransform(Ref<Transform> myFollowTransform, float followSpeed,
                       bool linearLerpToFollowTransform, float linearLerpSpeed,
                       bool stopLinearWhenTargetReached);
  void ResetTheTransform() { target_ = nullptr; }  // it has lost it
  bool TargetReached() const;                      // sideways

  void Start() override { start_ = transform().position(); }
  void Frame() override;

 private:
  Ref<Transform> target_;
  vec3 start_{0};
  float speed_ = 0;
  bool straight_ = false, straight_until_reached_ = false;
  float straight_speed_ = 0, straight_index_ = 0;

  BOOST_DESCRIBE_CLASS(FollowTransform, (Component), (ResetTheTransform), (), ())
};
