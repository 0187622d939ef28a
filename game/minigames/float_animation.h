// Carries the letters of a word away. Each hangs on a carrier, and the clip moves those: the last
// one takes along all for which there is none.
#pragma once
#include <vector>

#include "engine/animation/animator.h"

class Float_Animation : public Component {
 public:
  std::vector<Ref<Object>> mFloatContainer;  // the carriers, from left to right

  void BindObjects(const std::vector<Ref<Object>>& objects);  // they stay where they are
  void PlayAnimation(bool destroyMySelf, float time, float animationSpeed);

  void Create() override;
  void Check(Proof& proof) override;

 private:
  Ref<Animator> mAnimator;
  size_t mNumberOfObjects = 0;

  BOOST_DESCRIBE_CLASS(Float_Animation, (Component), (mFloatContainer), (), ())
};
