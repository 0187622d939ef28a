/*
 * Destroys a chosen object on call, later only if the delay is above zero.
 */
#include "game/foundation/lifetime.h"

COMPONENTS(DontDestroyOnLoad, AutoDestroy, Destroy_Event);

void Destroy_Event::DestroyTheObject() {
  if (waitforDestroyInSeconds > 0) Destroy(destroyObject, waitforDestroyInSeconds);
  else Destroy(destroyObject);
}
