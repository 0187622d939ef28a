/*
 * Eases an object toward its target, or back to the middle, by a share of the remaining way each
 * frame.
 */
#include "game/environment/look_at_object.h"

#include "engine/time/time.h"

COMPONENTS(LookAtObject);

void LookAtObject::Frame() {
  if (!eyeCenter) return;
  vec3 middle = eyeCenter->position(), place = transform().position();
  float share = Time::delta() * lookSpeed;
  if (!activateLookAt || !lookAtTransform)
    return transform().SetPosition(Lerp(place, middle, share));
  vec3 aim = lookAtTransform->position() + vec3(0, lookAtObjectHeightCorrection, 0);
  vec3 look = Lerp(place, aim, share) - middle;
  float away = glm::length(look);
  // Only the length is cut, not the direction: with radius 0.5, an offset of 2 is scaled by 0.25.
  transform().SetPosition(middle + (away > radius ? look * (radius / away) : look));
}
