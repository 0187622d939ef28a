/*
 * Measures where a hinge sits on what it hangs on, the first time it is enabled, and hands it to
 * the simulation.
 */
#include "engine/physics/hinge_joint.h"

#include "engine/physics/simulation.h"

float HingeJoint::angle() const { return joint_ ? Degrees(joint_->GetJointAngle()) : 0; }

void HingeJoint::FindPivot() {
  // Without a connected body this stays the identity, so pivot and angle are the world's.
  Pose other;
  if (connected) other = connected->transform().pose();
  has_pivot_ = true;
  hung_on_ = connected;
  hangs_free_ = !connected;
  other_pivot_ = Rotate(vec2(transform().ToWorld(vec3(anchor, 0)) - other.position), -other.angle);
  straight_ = transform().angle() - other.angle;
}

void HingeJoint::Enabled() {
  if (!has_pivot_) FindPivot();
  Simulation::Get().Add(*this);
}
void HingeJoint::Disabled() { Simulation::Get().Remove(*this); }

COMPONENTS(HingeJoint);
