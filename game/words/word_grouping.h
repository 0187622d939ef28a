// Which letters spell words. This is a matter of places alone: what a word does is decided
// elsewhere.
#pragma once
#include <vector>

#include "engine/math.h"

struct PlacedLetter {
  float x = 0;           // where it stands
  Bounds reach;          // it touches a letter whose reach overlaps its own
  bool active = true;    // else it joins no word, but still stands between others
  bool whole = true;     // else its body is gone
  bool settled = false;  // it only touches others that are
  friend bool operator==(const PlacedLetter& a, const PlacedLetter& b) {
    return a.x == b.x && a.reach.min == b.reach.min && a.reach.max == b.reach.max &&
           a.active == b.active && a.whole == b.whole && a.settled == b.settled;
  }
};

struct WordGrouping {
  std::vector<int> order;               // all letters, row by row, each from left to right
  std::vector<std::vector<int>> words;  // of two letters or more, from left to right
  std::vector<int> word_of;             // by letter: the last word that it joined, or -1
};

// It holds until the next question; as long as nothing moves, that costs next to nothing.
const WordGrouping& GroupWords(const std::vector<PlacedLetter>& letters);
