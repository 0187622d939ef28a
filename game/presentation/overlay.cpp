/*
 * Enters Overlay in COMPONENTS; only predefinedColors is described by name.
 */
#include "game/presentation/overlay.h"

COMPONENTS(Overlay);
