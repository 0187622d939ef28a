// What floats: a water with a Buoyancy2D carries every body with depth that is a FloatingObject.
//
//   {"name": "river", "Water2D": {...}, "Buoyancy2D": {}}
//   {"name": "dash", "Body3D": {"mass": 0.5}, "BoxCollider3D": {"size": [2, 0.3, 1]},
//    "FloatingObject": {"floatingArea": [2, 0.3, 1]}}
#pragma once
#include <vector>

#include "engine/object/object.h"

class Body3D;
class BoxCollider3D;
class Water2D;

class FloatingObject : public Component {
 public:
  vec3 floatingArea{1};  // its width and its height

  void Check(Proof& proof) override;

 private:
  BOOST_DESCRIBE_CLASS(FloatingObject, (Component), (floatingArea), (), ())
};

class Buoyancy2D : public Component {
 public:
  float dragCoefficent = 0.4f, angularDragCoefficent = 0.4f;
  float buoyancyFactor = 0.001f;

  // A wave may lift it out of the water, and it still lies on it.
  bool Carries(const Body3D& body) const;

  void Start() override;
  void Step() override;

 private:
  struct Floating {
    Ref<Body3D> body;
    Ref<FloatingObject> object;
  };
  void Enter(BoxCollider3D& who);
  bool IsGone(const Floating& one) const;
  void Carry(Body3D& body, const FloatingObject& floats) const;
  void HoldBack(Body3D& body, const vec3& area) const;
  void LayOnWaves(Body3D& body, float width) const;

  std::vector<Floating> floating_;
  Ref<BoxCollider3D> myBoxCollider;
  Ref<Water2D> water_;  // whose waves carry them; none: it is as smooth as its box

  BOOST_DESCRIBE_CLASS(Buoyancy2D, (Component),
                       (dragCoefficent, angularDragCoefficent, buoyancyFactor), (), ())
};
