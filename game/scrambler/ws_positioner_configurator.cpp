#include "game/scrambler/ws_positioner_configurator.h"

COMPONENTS(WSPositionerConfigurator);

Ref<WSPositionerConfigurator> WSPositionerConfigurator::ThatApplies(vec2 hero) {
  Ref<WSPositionerConfigurator> place = Find<WSPositionerConfigurator>();
  if (!place || !place->useBoundingBox) return place;
  Ref<Collider> box = place->object().Get<Collider>();
  return box && box->bounds().Contains(hero) ? place : nullptr;
}
