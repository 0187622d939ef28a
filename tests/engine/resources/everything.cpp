/*
 * Notes in the playground's record when the component is made and plays, and limits the numbers in
 * its pair.
 */
#include "tests/engine/resources/everything.h"

#include "engine/resources/limits.h"
#include "tests/playground.h"

void Everything::Create() { Happens(object().name(), " made"); }
void Everything::Frame() { Happens(object().name(), " plays"); }

COMPONENTS(Everything);
const Limits<Everything> limits{{"pair", 0, 9}};
