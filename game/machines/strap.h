// A trap that snaps shut.
#pragma once
#include "engine/animation/animator.h"
#include "engine/object/object.h"

class Strap : public Component {
 public:
  bool heroDied = false;  // in it

  void HeroDied() {
    heroDied = true;
    if (Ref<Animator> animator = object().Get<Animator>()) animator->SetBool("hero_died", true);
  }

 private:
  BOOST_DESCRIBE_CLASS(Strap, (Component), (), (), ())
};
