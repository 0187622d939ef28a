// Which letters stand beside the hero, so that he can put them into another order. This is a matter
// of places alone.
#pragma once
#include <vector>

#include "engine/math.h"

struct ProbedLetter {
  Bounds bounds;        // in the world, of the box by which others find it
  vec2 size{0};         // of the same box, without the scale of its letter
  bool carved = false;  // it only leads on to its neighbours
};

struct ProbedLetters {
  std::vector<int> order;      // above his row, in it from left to right, and below it
  std::vector<int> others;     // not found
  int lowest = -1;             // the last one that was found under the row
  bool mLettersAbove = false;  // or below: some stand outside his row
};

// A mere check ends with the second letter. Whoever asks in every frame hands in the same answer
// again, so that its lists are used once more.
void ProbeBeside(vec2 hero, float heroHalfWidth, float heroHalfHeight,
                 const std::vector<ProbedLetter>& letters, bool justCheck, ProbedLetters& found);
