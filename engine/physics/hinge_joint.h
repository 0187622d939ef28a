// Hangs its object's body on another one, or on the place where it is when nothing is connected.
//
// Like a body's, its fields can be written at any time. The pivot on the other side is found when
// the joint joins the play or gets another body to hang on; moving the anchor leaves it in place,
// and pulls the two together.
#pragma once
#include "engine/physics/body.h"

class b2RevoluteJoint;

class HingeJoint : public Component {
 public:
  Ref<Body> connected;
  vec2 anchor{0};  // the pivot, in this object's own space
  bool useLimits = false;
  float minAngle = 0, maxAngle = 0;

  float angle() const;  // degrees turned against the connected body since the joint was made

  void Enabled() override;
  void Disabled() override;

 private:
  friend class Simulation;
  void FindPivot();

  b2RevoluteJoint* joint_ = nullptr;
  bool has_pivot_ = false;
  Ref<Body> hung_on_;
  bool hangs_free_ = true;  // on no body
  vec2 other_pivot_{0};     // in the connected body's frame, or in the world
  float straight_ = 0;      // the angle between the two that counts as 0
  vec2 known_anchor_{0};

  BOOST_DESCRIBE_CLASS(HingeJoint, (Component), (connected, anchor, useLimits, minAngle, maxAngle),
                       (), ())
};
