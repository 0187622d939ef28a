#include "game/environment/lerp_to.h"

#include "engine/time/time.h"

COMPONENTS(LerpTo);

// A second way begins where the first one ended: at its target.
void LerpTo::Frame() {
  if (!lerp || !lerpTransform || !lerpToPoint) return;
  lerp_index_ = Clamp01(lerp_index_ + Time::delta() * lerpSpeed);
  lerpTransform->SetPosition(Lerp(startPoint, lerpToPoint->position(), lerp_index_));
  lerp = lerp_index_ != 1;
}
