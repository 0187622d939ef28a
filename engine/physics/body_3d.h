// The few things with depth, such as crates that float in water. They fall, are pushed and turn,
// and triggers notice them; they bump into nothing.
#pragma once
#include <vector>

#include "engine/object/event.h"
#include "engine/object/object.h"

class BoxCollider3D : public Component {
 public:
  static constexpr int kOrder = 1001;  // once all bodies have moved

  vec3 size{1}, offset{0};
  bool trigger = false;

  // What came into this trigger or left it; what was destroyed or switched off leaves, too.
  Event<BoxCollider3D&> entered, left;

  struct Box {
    vec3 min, max;
    bool Overlaps(const Box& other) const;
  };
  Box bounds() const;  // the upright box around it, in the world
  vec3 ClosestPoint(const vec3& point) const;

  void Enabled() override;
  void Step() override;
  void Disabled() override;

 private:
  std::vector<BoxCollider3D*> visitors_;

  BOOST_DESCRIBE_CLASS(BoxCollider3D, (Component), (size, offset, trigger), (), ())
};

class Body3D : public Component {
 public:
  static constexpr int kOrder = 1000;  // once everything has pushed it

  float mass = 1;
  vec3 velocity{0};
  vec3 spin{0};  // about each axis, in radians a second

  // These act for the length of the next step.
  void AddForce(const vec3& force) { force_ += force; }
  void AddTorque(const vec3& torque) { torque_ += torque; }

  void Step() override;

 private:
  vec3 force_{0}, torque_{0};

  BOOST_DESCRIBE_CLASS(Body3D, (Component), (mass, velocity, spin), (), ())
};
