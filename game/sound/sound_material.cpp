/*
 * Registers the component, which holds data and does nothing by itself.
 */
#include "game/sound/sound_material.h"

COMPONENTS(SoundMaterial);
