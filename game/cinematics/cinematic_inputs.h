// Leaves the player one thing to do while a figure plays its scene: the leap of faith. A press that
// comes too early counts as soon as it may.
#pragma once
#include "engine/animation/animator.h"

class CinematicInputs : public Component {
 public:
  bool enableInputs = false, enableJump = false;  // the figure's clips set them
  Ref<Animator> myAnimator;

  void Frame() override;

 private:
  static void PlayLeapMusic();

  bool jumpKeyPressed = false;

  BOOST_DESCRIBE_CLASS(CinematicInputs, (Component), (enableInputs, enableJump, myAnimator), (), ())
};
