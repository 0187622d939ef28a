/*
 * Scales from the intensity the light had at Create, so repeated calls don't build on one another.
 */
#include "game/environment/sun_light.h"

#include "engine/object/object.h"

COMPONENTS(SunLight);

void SunLight::Create() {
  myLight = object().Get<Light>();
  if (myLight) sunIntensity = myLight->intensity;
}

void SunLight::ChangeLightIntensity(float multiplicator) {
  if (myLight) myLight->intensity = sunIntensity * multiplicator;
}
