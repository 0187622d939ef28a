#include "game/machines/strap.h"

COMPONENTS(Strap);
