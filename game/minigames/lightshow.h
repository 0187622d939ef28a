// A row of lights, or of whoever else answers to "action", one after the other.
#pragma once
#include <vector>

#include "engine/animation/animator.h"

class Lightshow : public Component {
 public:
  std::vector<Ref<Animator>> mLights;  // none: all that are below it, in their order

  void StartLightShow();  // unless it is going on

  void Start() override;

 private:
  Routine Flash();

  Running mLightCoroutine;

  BOOST_DESCRIBE_CLASS(Lightshow, (Component), (mLights, StartLightShow), (), ())
};
