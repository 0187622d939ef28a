#include "game/machines/use_machine.h"

COMPONENTS(UseMachine);
