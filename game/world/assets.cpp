#include "game/world/assets.h"

COMPONENTS(Assets);

void Assets::ActivateAsset(bool condition, const std::string&, Ref<Transform>) {
  if (myAnimator) myAnimator->SetBool("activate", condition);
}
