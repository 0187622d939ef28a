/*
 * Hangs objects on a row of carriers, then triggers the clip and can have its own object destroyed
 * after a delay. Binding comes first, since the count it stores decides whether the clip starts.
 */
#include "game/minigames/float_animation.h"

#include "engine/resources/proof.h"

COMPONENTS(Float_Animation);

void Float_Animation::Create() { mAnimator = object().GetBelow<Animator>(); }

void Float_Animation::BindObjects(const std::vector<Ref<Object>>& objects) {
  mNumberOfObjects = objects.size();
  // With three carriers, five objects go to carriers 0, 1, 2, 2, 2.
  for (size_t i = 0; i < objects.size(); ++i)
    objects[i]->SetParent(*mFloatContainer.at(std::min(i, mFloatContainer.size() - 1)));
}

void Float_Animation::PlayAnimation(bool destroyMySelf, float time, float animationSpeed) {
  if (mNumberOfObjects > 0) {
    mAnimator->SetTrigger("activate");
    mAnimator->speed = animationSpeed;
  }
  // Runs even when nothing was bound.
  if (destroyMySelf) Destroy(&object(), time);
}

void Float_Animation::Check(Proof& proof) {
  proof.Expect(!mFloatContainer.empty(), "mFloatContainer", "objects that a clip moves");
  proof.ExpectParameter(mAnimator, "activate", "mFloatContainer");
}
