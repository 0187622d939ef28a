#include "game/hero/just_head.h"

COMPONENTS(JustHead);

void JustHead::Start() {
  thisTransform = transform();
  thisRigidBody = object().Get<Body>();
}
