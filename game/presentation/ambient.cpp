/*
 * Enters AudioVolumes in COMPONENTS; the class has no fields yet.
 */
#include "game/presentation/ambient.h"

COMPONENTS(AudioVolumes);
