// What clips move over a water, such as a raft: its picture lies on the waves, and it makes some.
// Whoever stands on it isn't shaken.
#pragma once
#include <optional>

#include "engine/object/object.h"

class Water2D;

class Afloat : public Component {
 public:
  Ref<Transform> picture;
  float length = 1;
  float lifted = 0;  // by clips: how much higher it floats

  void Start() override { before_ = transform().position().x; }
  void Frame() override;
  void ContactBegin(const Contact& contact) override;  // somebody lands on it

 private:
  Water2D* water() const;
  std::optional<float> Load() const;
  void Lie(float heave, float lean, float seconds);
  void PushWaves(Water2D& water, float x, float way) const;

  float before_ = 0, heave_ = 0, lean_ = 0;

  BOOST_DESCRIBE_CLASS(Afloat, (Component), (picture, length, lifted), (), ())
};
