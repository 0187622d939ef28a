// The master of a chapter's scene.
#pragma once
#include "game/hero/hero_controller.h"

class World : public Component {
 public:
  // None between a death and the next life.
  static inline Ref<Object> hero;
  static inline Ref<HeroController> myHeroController;

 private:
  BOOST_DESCRIBE_CLASS(World, (Component), (), (), ())
};
