/*
 * Registers CurvePositions, which holds nothing but a list of points.
 */
#include "game/foundation/curve_positions.h"

COMPONENTS(CurvePositions);
