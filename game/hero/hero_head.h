// The hero's head, when it has just found a body: pulls that body under itself.
#pragma once
#include "engine/object/object.h"

class HeroController;

class HeroHead : public Component {
 public:
  float heroLerpIndex = 0;  // animated: how far he has moved to where the body lay, 0 to 1

  void GetBody(Object& body);
  void LerpToTorso() { pulls_ = true; }
  void DestroyOutSideBody();

  void Frame() override;

 private:
  void HideOutsideBody();

  Ref<HeroController> hero_;
  Ref<Object> body_;  // as it lay there
  vec3 body_start_{0}, hero_start_{0};
  float body_angle_ = 0;
  float pulled_ = 0;  // 0 to 1
  bool pulls_ = false, visible_ = true;

  BOOST_DESCRIBE_CLASS(HeroHead, (Component), (heroLerpIndex, LerpToTorso, DestroyOutSideBody), (),
                       ())
};
