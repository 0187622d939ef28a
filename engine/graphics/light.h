// Light falls on lit sprites only: silhouettes, normally black.
#pragma once
#include "engine/math.h"
#include "engine/object/component.h"

class Batch;

class Light : public Component {
 public:
  float intensity = 1;
  Color color;
  float range = 0;  // fades out so far from its object; 0: reaches everywhere

  static inline Color ambient{0, 0, 0, 1};  // what falls on everything

  void Enabled() override;
  void Disabled() override;

 private:
  friend class Camera;
  static void Shine(Batch& batch, const Bounds& seen);
  float EffectOn(const Bounds& seen) const;

  bool chosen_ = false;
  float shown_ = 1;  // goes out while others matter more

  BOOST_DESCRIBE_CLASS(Light, (Component), (intensity, color, range), (), ())
};
