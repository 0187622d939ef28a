/*
 * Draws random values between the positions of two objects, x and y independently, so a position
 * may lie anywhere in the rectangle they span.
 */
#include "game/foundation/intervall.h"

#include "engine/object/object.h"
#include "engine/random.h"

COMPONENTS(Intervall);

float Intervall::GetRandomHorizontalValue() const {
  return Random::Real(min->position().x, max->position().x);
}
float Intervall::GetRandomVerticalValue() const {
  return Random::Real(min->position().y, max->position().y);
}
vec2 Intervall::GetRandomPosition() const {
  float x = GetRandomHorizontalValue();
  return {x, GetRandomVerticalValue()};
}
