/*
 * Makes a component of one flag, with no behaviour here.
 */
#include "game/world/instantiation_values_manager.h"

COMPONENTS(InstantiationValuesManager);
