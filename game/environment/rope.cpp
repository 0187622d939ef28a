#include "game/environment/rope.h"

#include "engine/graphics/line_renderer.h"
#include "engine/physics/body.h"
#include "game/foundation/object_switches.h"

COMPONENTS(Rope);

namespace {
constexpr float kShrinkingWidth = 0.1f, kThinnerPerStep = 0.002f;
constexpr float kFallingMass = 1, kFallingGravity = 5;
}  // namespace

Routine Rope::ShrinkRope() {
  myClasses::ColliderManager::EnableAll2DColliders(object(), false);
  Ref<LineRenderer> line = object().Get<LineRenderer>();
  for (float width = kShrinkingWidth; width > 0; width -= kThinnerPerStep) {
    line->startWidth = line->endWidth = width;
    co_await PhysicsStep();
  }
}

void Rope::SpikesDeath() {
  for (Object* joint : object().children()) {
    Ref<Body> body = joint->Get<Body>();
    body->kinematic = false;
    body->mass = kFallingMass;
    body->gravityScale = kFallingGravity;
  }
}
