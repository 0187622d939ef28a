// The hero's first form: a head that rolls.
#pragma once
#include "engine/physics/body.h"

class JustHead : public Component {
 public:
  Ref<Transform> thisTransform;
  Ref<Body> thisRigidBody;
  bool blockMovement = false;

  void Start() override;

 private:
  BOOST_DESCRIBE_CLASS(JustHead, (Component), (), (), ())
};
