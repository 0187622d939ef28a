// A picture's place on its page.
#pragma once
#include "engine/math.h"

class Page;

struct Patch {
  const Page* page = nullptr;
  Bounds uv;  // the picture's lower left and upper right corner
};
