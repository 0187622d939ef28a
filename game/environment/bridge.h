// Bridges that break: their planks swing and drop, and all else falls a little later.
#pragma once
#include <vector>

#include "engine/physics/hinge_joint.h"

// On a part that hangs by a hinge. What holds it is its parent's body, which falls with it.
class HingeJointPhysics : public Component {
 public:
  enum Part { post, plank };  // a plank swings first, and drops when it has gone too far
  BOOST_DESCRIBE_NESTED_ENUM(Part, post, plank)
  Part hingeJointType = post;

  bool is_plank() const { return hingeJointType == plank; }
  void Swing();  // a plank is held no longer
  void RandomTimedMainRigidBodyRelease();
  void ReleaseMainRigidBody();
  void ReleasePlanks();

  void Start() override;
  void Frame() override;

 private:
  Ref<Body> body_, main_body_;
  Ref<HingeJoint> hinge_;
  bool angle_reached_ = false;

  BOOST_DESCRIBE_CLASS(HingeJointPhysics, (Component),
                       (hingeJointType, ReleaseMainRigidBody, ReleasePlanks), (), ())
};

// On the bridge, whose children are its parts. The children of "x_particlePositions" mark where it
// crumbles.
class HingeJointRelease : public Component {
 public:
  bool testRelease = false;  // breaks it in the next frame, to try it out

  void ReleaseRigidBodys();
  void InstantiateParticles();

  void Start() override;
  void Frame() override;

 private:
  Routine FindChildren();
  Routine ReleaseRigidBody(Ref<Body> myRigidBody, float waitTime);

  std::vector<Ref<Object>> children_;
  std::vector<vec3> particle_positions_;

  BOOST_DESCRIBE_CLASS(HingeJointRelease, (Component),
                       (testRelease, ReleaseRigidBodys, InstantiateParticles), (), ())
};
