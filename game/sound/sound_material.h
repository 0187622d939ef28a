// What a thing is made of, for those who step or fall on it. Ground without one sounds like stone.
#pragma once
#include "engine/resources/template.h"
#include "game/sound/loud_clip.h"

class SoundMaterial : public Component {
 public:
  enum SoundMaterials { stone, wood, metal, letter };

  SoundMaterials thisMaterial = stone;
  std::vector<LoudClip> steps, landings;  // of its own; those of the left foot first
  Loaded<Template> dust;                  // flies up where he steps

 private:
  BOOST_DESCRIBE_NESTED_ENUM(SoundMaterials, stone, wood, metal, letter)
  BOOST_DESCRIBE_CLASS(SoundMaterial, (Component), (thisMaterial, steps, landings, dust), (), ())
};
