/*
 * Finds the boundaries below the object tagged world, with null if a step finds nothing.
 */
#include "game/environment/level_boundaries.h"

COMPONENTS(LevelBoundaries);

Ref<LevelBoundaries> LevelBoundaries::Here() {
  Ref<Object> world = FindTagged("world");
  Ref<Object> boundaries = world ? world->Child("level boundaries") : nullptr;
  return boundaries ? boundaries->Get<LevelBoundaries>() : nullptr;
}
