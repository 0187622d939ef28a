// Where things are drawn in this frame: what the simulation moves, between its last two steps. Who
// draws a line through bodies, or hangs on to one, goes by this; by their transforms it would
// shake.
#pragma once
#include "engine/object/transform.h"

vec2 DrawnPosition(const Transform& thing);

void SetDrawnShare(float share);  // of the last step; for the engine's frame
