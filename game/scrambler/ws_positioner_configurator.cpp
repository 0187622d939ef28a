/*
 * Picks the settings that hold where the hero stands: the first found that needs no box or whose
 * collider contains him, else null.
 */
#include "game/scrambler/ws_positioner_configurator.h"

COMPONENTS(WSPositionerConfigurator);

Ref<WSPositionerConfigurator> WSPositionerConfigurator::ThatApplies(vec2 hero) {
  for (const Ref<WSPositionerConfigurator>& place : FindAll<WSPositionerConfigurator>()) {
    if (!place->useBoundingBox) return place;
    Ref<Collider> box = place->object().Get<Collider>();
    if (box && box->bounds().Contains(hero)) return place;
  }
  return nullptr;
}
