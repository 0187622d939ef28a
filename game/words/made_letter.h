// Letters that machines and monsters make in play. They go with the hero's life, and none of them
// comes back in it, unless who made it says so.
#pragma once
#include "engine/math.h"
#include "engine/object/ref.h"

class LetterBehaviour;

// "a" to "z"; none where there is no such letter. One that doesn't take part in words yet is held
// by who made it, until that lets it go.
Ref<LetterBehaviour> MakeLetter(char letter, vec3 place, bool takes_part);
