// What makes an object move by itself: it falls, is pushed, and carries the colliders at and below
// its object.
//
// Its fields can be written at any time: each physics step begins with what they say and ends by
// writing back what the simulation made of them. So can its transform: a body goes where it is put,
// rides on moving parents, and keeps its velocity.
#pragma once
#include <vector>

#include "engine/object/object.h"

class b2Body;
class Collider;

class Body : public Component {
 public:
  float mass = 1;
  float gravityScale = 1;
  float drag = 0, angularDrag = 0.05f;
  bool kinematic = false;   // goes by its velocity alone: nothing pushes it
  bool fixedAngle = false;  // never turned by the simulation
  vec2 velocity{0};         // units a second; exactly 0 when it hardly moves
  float spin = 0;           // degrees a second, against the clock
  void StandStill() {       // as if it were a part of the ground
    kinematic = true;
    velocity = vec2(0);
    spin = 0;
  }

  ~Body() override;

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
  void Moved() override;
  void Rearranged() override;

 private:
  friend class Collider;
  friend class HingeJoint;
  friend class Overlaps;
  friend class Simulation;
  friend class Touches;

  struct Place {
    vec2 position{0};
    float angle = 0;
    friend bool operator==(const Place&, const Place&) = default;
  };

  b2Body* twin_ = nullptr;  // in the physics library, while this one is in play
  std::vector<Collider*> colliders_;
  vec2 force_{0}, impulse_{0};
  float torque_ = 0;
  bool pushed_ = false;  // one of them waits

  // As both sides last agreed on them; what differs by now was written since.
  vec2 known_velocity_{0};
  float known_spin_ = 0, known_mass_ = 0;
  Place known_place_;       // of the transform, in the world
  Place known_twin_place_;  // the same, in radians
  vec3 known_scale_{1};
  bool known_tilted_ = false;

  Place before_, after_;  // the last step, in the parent's space, for drawing
  int depth_ = 0;
  bool written_ = false;  // the transform was, since the simulation last looked
  bool was_awake_ = false;
  bool stepped_ = false;  // the last step moved it: one at rest keeps its last two places
  bool weighed_ = false;  // its mass is spread over the colliders that it has

  BOOST_DESCRIBE_CLASS(Body, (Component),
                       (mass, gravityScale, drag, angularDrag, kinematic, fixedAngle, velocity,
                        spin),
                       (), ())
};
