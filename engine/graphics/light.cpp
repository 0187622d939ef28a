#include "engine/graphics/light.h"

#include "engine/object/object.h"

void Light::Enabled() {}
void Light::Disabled() {}

COMPONENTS(Light);
