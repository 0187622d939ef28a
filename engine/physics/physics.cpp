#include "engine/physics/physics.h"
void Physics::Step() {}
void Physics::ShowBetweenSteps(float) {}
void Physics::ShowTruth() {}
