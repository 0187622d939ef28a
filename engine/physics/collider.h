// Shapes that bodies bump into, triggers notice and rays hit.
//
// A collider belongs to the nearest body at or above its object; without one it stands still, or
// moves with its transform. It can be switched off and on at any time and at no cost: rays see that
// at once, the simulation at its next step, and only if it is still off by then.
#pragma once
#include <span>

#include "engine/object/object.h"
#include "engine/physics/body.h"

class Collider : public Component {
 public:
  // Written by scenes and clips; code uses the setters.
  vec2 offset{0};         // of the centre, in the object's own space
  bool trigger = false;   // tells what comes in, stays and leaves, and stops nothing
  float friction = 0.4f;  // of a pair, the geometric mean counts

  void SetOffset(vec2 offset);
  void SetTrigger(bool trigger);
  void SetFriction(float friction);

  Ref<Body> body() const;

  // Where it is in the world, whether it is switched on or not.
  Bounds bounds() const;
  bool Contains(vec2 point) const;

  void Create() override;
  void Enabled() override;
  void Disabled() override;
  void Destroyed() override;
  void Moved() override;
  void Rearranged() override;
  void Changed() override;

 private:
  friend class Simulation;

  BOOST_DESCRIBE_CLASS(Collider, (Component), (offset, trigger, friction), (), ())
};

class BoxCollider : public Collider {
 public:
  vec2 size{1};
  vec2 bevel{0};  // cut off its corners for what slides over it; rays and triggers see the full box

  void SetSize(vec2 size);

  BOOST_DESCRIBE_CLASS(BoxCollider, (Collider), (size, bevel), (), ())
};

class CircleCollider : public Collider {
 public:
  float radius = 0.5f;

  void SetRadius(float radius);

  BOOST_DESCRIBE_CLASS(CircleCollider, (Collider), (radius), (), ())
};

// Two solid colliders that begin or cease to touch, as one of them sees it.
struct Contact {
  Collider& own;
  Collider& other;
  std::span<const vec2> points;  // in the world; at the end, the last ones
};
