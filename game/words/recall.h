// Where letters would be lost.
#pragma once
#include <vector>

#include "engine/math.h"

std::vector<Bounds> LetterTraps();  // that take what lies there now
