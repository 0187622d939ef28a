// Shapes that bodies bump into, triggers notice and rays hit.
//
// A collider belongs to the nearest body at or above its object; without one it stands still, or
// moves with its transform. It can be switched off and on at any time and at no cost: rays see that
// at once, the simulation at its next step, and only if it is still off by then.
#pragma once
#include <span>

#include "engine/object/object.h"
#include "engine/physics/body.h"
#include "engine/physics/shape.h"

class b2Fixture;

class Collider : public Component {
 public:
  // Written by scenes and clips; code uses the setters.
  vec2 offset{0};         // of the centre, in the object's own space
  bool trigger = false;   // tells what comes in, stays and leaves, and stops nothing
  float friction = 0.4f;  // of a pair, the geometric mean counts
  bool weighs = true;     // its body's mass lies in it, too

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

 protected:
  virtual Shape own_shape() const = 0;  // in the object's own space
  virtual vec2 own_bevel() const { return vec2(0); }

 private:
  friend class Body;
  friend struct RayWalk;
  friend class Overlaps;
  friend class Simulation;
  friend class Touches;

  // Calls a hook on its object, and on its body's when that is another one.
  template <class F>
  void Tell(Hook hook, const char* call, F tell) {
    if (!object().dying()) object().Tell(hook, call, tell);
    if (body_ && &body_->object() != &object() && !body_->object().dying())
      body_->object().Tell(hook, call, tell);
  }
  bool Hears(unsigned hooks) const {
    return object().Hears(hooks) || (body_ && body_->object().Hears(hooks));
  }

  Shape ShapeAt(const Pose& pose) const;
  Shape world_shape() const { return ShapeAt(transform().pose()); }
  Shape standing_shape() const;  // in the world, as the simulation has it
  bool in_play() const { return fixture_ || proxy_ >= 0; }

  Body* body_ = nullptr;
  Shape shape_;                   // in the body's frame; without a body, in the world
  b2Fixture* fixture_ = nullptr;  // of a solid one
  int proxy_ = -1;                // of a trigger
  int layer_ = 0;
  uint32_t number_ = 0;                // by age; 0 before its creation
  std::vector<Collider*> overlapped_;  // pairs that were told to have begun
  bool unsettled_ = false, switched_ = false, moved_ = false, paired_ = false;  // on such a list
  bool on_ = false;         // as the simulation has it: the enabled flag at the last step
  bool sorted_ = true;      // its contacts suit its layer
  bool rewritten_ = false;  // its fields were

  BOOST_DESCRIBE_CLASS(Collider, (Component), (offset, trigger, friction, weighs), (), ())
};

class BoxCollider : public Collider {
 public:
  vec2 size{1};
  vec2 bevel{0};  // cut off its corners for what slides over it; rays and triggers see the full box

  void SetSize(vec2 size);

 protected:
  Shape own_shape() const override { return {offset, size * 0.5f}; }
  vec2 own_bevel() const override { return bevel; }

  BOOST_DESCRIBE_CLASS(BoxCollider, (Collider), (size, bevel), (), ())
};

class CircleCollider : public Collider {
 public:
  float radius = 0.5f;

  void SetRadius(float radius);

 protected:
  Shape own_shape() const override { return {offset, vec2(radius), {1, 0}, true}; }

  BOOST_DESCRIBE_CLASS(CircleCollider, (Collider), (radius), (), ())
};

// Two solid colliders that begin or cease to touch, as one of them sees it.
struct Contact {
  Collider& own;
  Collider& other;
  std::span<const vec2> points;  // in the world; at the end, the last ones
};
