// Where his pupil stands in the white of his eye, as a child of it, when he looks at a place.
#pragma once
#include "engine/math.h"

class Transform;

vec2 PupilTowards(const Transform& pupil, vec3 place);
