/*
 * Tells a monster of the last fight whether a place is in the tunnel or on the platform.
 */
#include "game/monsters/arena.h"

#include "engine/resources/proof.h"
#include "game/foundation/intervall.h"

COMPONENTS(Arena);

bool Arena::IsUnderground(vec2 place) const { return underground->ContainsVertically(place.y); }
// Height counts only against the tunnel, so whoever is in the air above the platform is on it too.
bool Arena::IsOnPlatform(vec2 place) const {
  return platformIntervall->ContainsHorizontally(place.x) && !IsUnderground(place);
}

void Arena::Check(Proof& proof) {
  proof.Expect(bool(gatesAnimator), "gatesAnimator", "the gates of the arena");
  proof.Expect(bool(underground), "underground", "the tunnel");
  proof.Expect(bool(platformIntervall), "platformIntervall", "the platform");
}
