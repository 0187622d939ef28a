#include "game/foundation/intervall.h"

#include "engine/object/object.h"
#include "engine/random.h"

COMPONENTS(Intervall);

bool Intervall::DoesNotContain(vec2 v) const {
  vec2 from = min->position(), to = max->position();
  return v.x < from.x || v.x > to.x || v.y < from.y || v.y > to.y;
}

vec2 Intervall::GetRandomPosition() const {
  float x = Random::Real(min->position().x, max->position().x);
  return {x, Random::Real(min->position().y, max->position().y)};
}
