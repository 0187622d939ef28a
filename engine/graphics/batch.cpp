#include "engine/graphics/batch.h"

void Batch::Quad(const Sprite*, const vec3&, const vec2&, const vec2&, const Color&, bool) {}
void Batch::Triangles(const Sprite*, const Corner*, int, const int*, int, bool) {}
