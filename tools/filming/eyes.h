// What a photo shows to somebody who has to find his way in it.
#pragma once
#include "engine/graphics/photo.h"
#include "engine/math.h"

// So much of it is as dark as soil.
float DarkShare(const Photo& photo);

struct Look {
  float contrast = 1;  // to what is behind it: 21 is black on white, 1 the same colour
  Color ink;           // of its darkest parts
  float share = 0;     // of its box that it covers
  float bright = 0;    // of itself that is gold, red or white
};
// A thing within a box of pixels, by a photo with it and one without.
Look LookAt(const Photo& with, const Photo& without, const Bounds& box);
