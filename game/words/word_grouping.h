// Which letters spell words. This is a matter of places alone: what a word does is decided
// elsewhere.
#pragma once
#include <vector>

#include "engine/math.h"

struct PlacedLetter {
  float x = 0;         // where it stands
  Bounds reach;        // it touches a letter whose reach overlaps its own
  bool active = true;  // else it joins no word, but still stands between others
  bool whole = true;   // else its body is gone
};

struct WordGrouping {
  std::vector<int> order;               // all letters, row by row, each from left to right
  std::vector<std::vector<int>> words;  // of two letters or more, from left to right
  std::vector<int> word_of;             // by letter: the last word that it joined, or -1
};

WordGrouping GroupWords(const std::vector<PlacedLetter>& letters);
