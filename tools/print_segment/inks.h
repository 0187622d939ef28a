// Turns a picture of the game into a print: ink on paper, a few tones and two colours.
#pragma once
#include <vector>

#include "engine/math.h"

struct Sheet {
  int width = 0, height = 0;
  std::vector<vec3> pixels;  // from the upper left; colours from 0 to 1

  vec3& At(int x, int y) { return pixels[y * width + x]; }
};

Sheet Print(Sheet picture);

// How much ink the press leaves at a place: less along the edges, which are never quite straight.
float Pressed(const Sheet& print, int x, int y);
