// The glass between a teleporter and the place where its letter comes out: up to a floor above,
// over to something on the road, or through the ground. What travels makes it bulge.
#pragma once
#include <string>

#include "engine/graphics/sprite_renderer.h"

class TeleporterGlass : public Component {
 public:
  // ---- set by the template
  Ref<Object> above, below;  // the other end, under a floor above or in the ground
  Ref<Transform> bulge;
  Ref<SpriteRenderer> letter;  // in it

  void Carry(const std::string& character, float seconds);

  void Start() override;
  void Frame() override;

 private:
  vec2 On(float share) const;

  vec2 from_{0}, to_{0};
  float leaves_ = 0, arrives_ = 0;  // how far it goes straight on at its ends, upwards
  float share_ = 1, seconds_ = 1;

  BOOST_DESCRIBE_CLASS(TeleporterGlass, (Component), (above, below, bulge, letter), (), ())
};
