/*
 * Moves its object vertically at a steady speed and can set a timed end for masterObject; the
 * setters draw random values for both.
 */
#include "game/environment/simple_movement.h"

#include "engine/random.h"
#include "engine/time/time.h"

COMPONENTS(SimpleMovement);

void SimpleMovement::Start() {
  // The countdown is fixed here, so changing destroy or destroyTime later has no effect.
  if (destroy) Destroy(masterObject, destroyTime);
}
void SimpleMovement::Frame() {
  if (!verticalLocalMovement) return;
  vec3 place = transform().local_position();
  place.y += Time::delta() * verticalSpeed;
  transform().SetLocalPosition(place);
}
void SimpleMovement::SetRandomVerticalSpeed(float min, float max) {
  verticalSpeed = Random::Real(min, max);
}
void SimpleMovement::SetRandomEulerAnglesInZ(float min, float max) {
  if (masterObject) masterObject->transform().SetAngle(Random::Real(min, max));
}
void SimpleMovement::Set2DRandomScale(float min, float max) {
  // One draw serves both x and y, which keeps the proportions.
  float scale = Random::Real(min, max);
  if (masterObject) masterObject->transform().SetLocalScale(vec3(scale, scale, 1));
}
