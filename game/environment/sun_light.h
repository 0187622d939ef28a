// On the light of the sun: lets the world dim it, by a share of what it was at first.
#pragma once
#include "engine/graphics/light.h"

class SunLight : public Component {
 public:
  static void ChangeLightIntensity(float multiplicator);

  void Create() override;

 private:
  static inline Ref<Light> myLight;
  static inline float sunIntensity = 0;

  BOOST_DESCRIBE_CLASS(SunLight, (Component), (), (), ())
};
