#include "game/world/respawn_container.h"

COMPONENTS(RespawnContainer);

vec3 RespawnContainer::FixedRespawnPosition() {
  vec3 position = object().Child(positionIndex)->transform().position();
  positionIndex = (positionIndex + 1) % static_cast<int>(object().children().size());
  return position;
}
