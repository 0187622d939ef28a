#include "game/world/respawn_container.h"

COMPONENTS(RespawnContainer);

vec3 RespawnContainer::FixedRespawnPosition() {
  if (places.empty()) return transform().position();
  vec3 place = places[positionIndex];
  positionIndex = (positionIndex + 1) % static_cast<int>(places.size());
  return transform().ToWorld(place);
}
