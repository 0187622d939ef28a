// What a thing is made of, for those who step or fall on it. Ground without one sounds like stone.
#pragma once
#include "engine/object/component.h"

class SoundMaterial : public Component {
 public:
  enum SoundMaterials { stone, wood, metal, letter };

  SoundMaterials thisMaterial = stone;

 private:
  BOOST_DESCRIBE_NESTED_ENUM(SoundMaterials, stone, wood, metal, letter)
  BOOST_DESCRIBE_CLASS(SoundMaterial, (Component), (thisMaterial), (), ())
};
