// Poses: how a figure stands at a moment, so that clips need not repeat twenty numbers. They belong
// to the file of a controller:
//
//   "poses": { "stand": {"chest/position": [0, 1], "chest/angle": -3, "eye/position": [0.1, 0.6]},
//              "duck":  {"chest/position": [0, 0.8]} },         the rest is as in the first one
//   "states": { "ducking": {"poses": {"0": "stand", "0.1": "duck", "0.4": "stand"}} }
#pragma once
#include "engine/resources/data.h"

// Turns the poses in a controller's file into curves, beside those that its clips have anyway.
void ExpandPoses(Json& controller, DataSource& source);
