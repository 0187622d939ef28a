// Goes after another object: straight to it from where it began, or ever more slowly, or first the
// one and from its goal on the other.
#pragma once
#include "engine/object/object.h"

class FollowTransform : public Component {
 public:
  Ref<Transform> theTransform;                 // none: it stays
  float myFollowSpeed = 0;                     // shares of the way, a second
  bool myLinearLerpToFollowTransform = false;  // straight to it,
  float myLinearLerpSpeed = 0;                 // and so fast
  bool myStopLinearWhenTargetReached = false;  // then it goes on like the others

  void SetTheTransform(Ref<Transform> myFollowTransform, float followSpeed,
                       bool linearLerpToFollowTransform = false, float linearLerpSpeed = 0,
                       bool stopLinearWhenTargetReached = false);
  void ResetTheTransform() { theTransform = nullptr; }  // it has lost it
  bool TargetReached() const;                           // sideways

  void Start() override { start_ = transform().position(); }
  void Frame() override;

 private:
  vec3 start_{0};
  float straight_ = 0;  // how far it has come

  BOOST_DESCRIBE_CLASS(FollowTransform, (Component),
                       (theTransform, myFollowSpeed, myLinearLerpToFollowTransform,
                        myLinearLerpSpeed, myStopLinearWhenTargetReached, ResetTheTransform),
                       (), ())
};
