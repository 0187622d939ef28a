// A pupil that looks at something without leaving its eye.
#pragma once
#include "engine/object/object.h"

class LookAtObject : public Component {
 public:
  Ref<Transform> lookAtTransform;
  bool activateLookAt = false;  // or else it goes back to the middle

  // ---- set by the scene
  Ref<Transform> eyeCenter;
  float radius = 0.5f, lookSpeed = 5;
  float lookAtObjectHeightCorrection = 0;

  void Frame() override;

 private:
  BOOST_DESCRIBE_CLASS(LookAtObject, (Component),
                       (lookAtTransform, eyeCenter, radius, lookSpeed,
                        lookAtObjectHeightCorrection),
                       (), ())
};
