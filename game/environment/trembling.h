// Something that hangs, and is shaken by heavy steps near by: it swings, and lets dust fall.
#pragma once
#include "engine/graphics/particles.h"
#include "engine/object/object.h"

class Trembling : public Component {
 public:
  float swing = 2;   // degrees, if the step is right below
  float reach = 30;  // it feels no step that is farther away
  int dust = 3;      // grains that its particles lose

  static void Tread(vec2 place, float weight = 1);  // of a step

  void Start() override;
  void Frame() override;

 private:
  void Feel(float strength);

  float home_ = 0, turned_ = 0, speed_ = 0;  // degrees
  Ref<ParticleSystem> grains_;

  BOOST_DESCRIBE_CLASS(Trembling, (Component), (swing, reach, dust), (), ())
};
