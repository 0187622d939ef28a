#include "tests/engine/resources/everything.h"

#include "tests/playground.h"

void Everything::Create() { Happens(object().name(), " made"); }
void Everything::Frame() { Happens(object().name(), " plays"); }

COMPONENTS(Everything);
