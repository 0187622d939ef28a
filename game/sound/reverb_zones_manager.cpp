/*
 * An index outside the list matches no zone, so all are switched off.
 */
#include "game/sound/reverb_zones_manager.h"

COMPONENTS(ReverbZonesManager);

void ReverbZonesManager::ActivateReverZone(int index) {
  for (int i = 0; i < std::ssize(reverbZones); ++i)
    if (reverbZones[i]) reverbZones[i]->SetActive(i == index);
}
