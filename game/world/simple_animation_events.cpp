#include "game/world/simple_animation_events.h"

COMPONENTS(SimpleAnimationEvents);
