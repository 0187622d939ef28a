/*
 * Enters SoundMaterial in COMPONENTS and adds no code besides.
 */
#include "game/presentation/sound_material.h"

COMPONENTS(SoundMaterial);
