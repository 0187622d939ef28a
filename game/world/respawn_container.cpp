#include "game/world/respawn_container.h"

#include "engine/log.h"
#include "engine/resources/proof.h"
#include "game/world/footing.h"
#include "game/world/world_triggers.h"

COMPONENTS(RespawnContainer);

namespace {
constexpr float kFalls = 30;
}

void RespawnContainer::Check(Proof& proof) {
  Ref<WorldTriggers> segment = object().Get<WorldTriggers>();
  for (size_t i = 0; i < places.size(); ++i) {
    vec2 place(transform().ToWorld(places[i]));
    float below = footing::Below(place, kFalls);
    proof.Expect((!segment || segment->Holds(place)) && below > 0 && below <= kFalls, "places",
                 Log::Join("places of its segment with ground below them, found [", places[i].x,
                           ", ", places[i].y, "]"));
  }
}

vec3 RespawnContainer::FixedRespawnPosition() {
  if (places.empty()) return transform().position();
  vec3 place = places[positionIndex];
  positionIndex = (positionIndex + 1) % static_cast<int>(places.size());
  return transform().ToWorld(place);
}
