// Hangs its object's body on another one, or on the place where it is when nothing is connected.
// Like a body's, its fields can be written at any time.
#pragma once
#include "engine/physics/body.h"

class HingeJoint : public Component {
 public:
  Ref<Body> connected;
  vec2 anchor{
      0};  // the pivot, in this object's own space; the other body's pivot stays in its place
  bool useLimits = false;
  float minAngle = 0, maxAngle = 0;

  float angle() const;  // degrees turned against the connected body since the joint was made

  void Enabled() override;
  void Disabled() override;

 private:
  friend class Simulation;

  BOOST_DESCRIBE_CLASS(HingeJoint, (Component), (connected, anchor, useLimits, minAngle, maxAngle),
                       (), ())
};
