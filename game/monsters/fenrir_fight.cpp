/*
 * Sorts places in an arena: height alone decides about the tunnel, width about the platform, and
 * whoever is underground is never on the platform, even right below it.
 */
#include "game/monsters/fenrir_fight.h"

#include "engine/resources/proof.h"
#include "game/foundation/intervall.h"

COMPONENTS(FenrirFight);

bool FenrirFight::IsUnderground(vec2 place) const {
  return underground->ContainsVertically(place.y);
}
bool FenrirFight::IsOnPlatform(vec2 place) const {
  return platformIntervall->ContainsHorizontally(place.x) && !IsUnderground(place);
}

void FenrirFight::Check(Proof& proof) {
  proof.Expect(bool(gatesAnimator), "gatesAnimator", "the gates of the arena");
  proof.Expect(bool(underground), "underground", "the tunnel");
  proof.Expect(bool(platformIntervall), "platformIntervall", "the platform");
}
