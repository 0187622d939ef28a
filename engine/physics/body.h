// What makes an object move by itself: it falls, is pushed, and carries the colliders at and below
// its object.
//
// Its fields can be written at any time: each physics step begins with what they say and ends by
// writing back what the simulation made of them. So can its transform: a body goes where it is put,
// rides on moving parents, and keeps its velocity.
#pragma once
#include "engine/object/object.h"

class Body : public Component {
 public:
  float mass = 1;
  float gravityScale = 1;
  float drag = 0, angularDrag = 0.05f;
  bool kinematic = false;   // goes by its velocity alone: nothing pushes it
  bool fixedAngle = false;  // never turned by the simulation
  vec2 velocity{0};         // units a second; exactly 0 when it hardly moves
  float spin = 0;           // degrees a second, against the clock

  // These wait for the next step and act once, whatever is written to the velocity meanwhile. A
  // force acts for the length of that step, an impulse at once. A kinematic body ignores them.
  void AddForce(vec2 force);
  void AddImpulse(vec2 impulse);
  void AddTorque(float torque);

  // A body that has come to rest sleeps until something touches, moves or pushes it.
  bool asleep() const;
  void Wake();
  void Sleep();

  void Enabled() override;
  void Disabled() override;
  void Destroyed() override;
  void Moved() override;
  void Rearranged() override;

 private:
  friend class Simulation;

  BOOST_DESCRIBE_CLASS(Body, (Component),
                       (mass, gravityScale, drag, angularDrag, kinematic, fixedAngle, velocity,
                        spin),
                       (), ())
};
