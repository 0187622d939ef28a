// Where somebody can stand, for the checks of a level: see engine/resources/proof.h.
#pragma once
#include "engine/math.h"

namespace footing {

constexpr float kHero = 2.7f;  // so high is he
float Reach();                 // above the ground, of who jumps from a letter

// How far below a place the ground lies, up to `deepest`; 0 within the ground, infinite without
// any.
float Below(vec2 place, float deepest);
// Whether he can stand there.
bool IsAt(vec2 place);
inline constexpr const char* kExpected =
    "a place on the ground, neither in it nor in the air, where nothing kills him";

}  // namespace footing
