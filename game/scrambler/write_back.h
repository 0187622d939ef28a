// Where the letters of the scrambler's board go in the world: the new word to one side of the hero,
// and beyond it those that are left over. This is a matter of places alone.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/math.h"

struct BoardLetter {
  vec2 half_size{0};  // of the box by which others find it
  float centre = 0;   // how far that box is to the right of the letter
  float spacing = 0;  // half of its room on the board; only of those that are left over
};

// Where the new word begins, and on which side of that the hero stands.
struct WordPlace {
  float anchor = 0;
  int direction = 1;               // the word goes to the right, or with -1 to the left
  bool stack = false;              // what is left over has no room beside it
  std::optional<float> hero_goes;  // he makes room

  friend bool operator==(const WordPlace&, const WordPlace&) = default;
};

struct PlacedBoardLetter {
  vec2 place{0};
  float raised = 0;  // above the ground that it finds there
};

struct WriteBack {
  static constexpr float kMiddle = 4;  // between the word and what is left over

  std::vector<BoardLetter> word, remaining;  // as they stand on the board
  float letterDistance = 0;                  // by which boxes overlap in a word that holds together

  float GetScrambledWidth() const;

  // How far it is to a wall from there, to the right (1) or to the left (-1).
  using Wall = std::function<float(float from, int direction)>;
  // A segment can say where the word goes. Else it stays on the side where it was, if it fits.
  WordPlace ChoosePlace(float anchor, bool heroIsOnRight, const Wall& wall) const;
  WordPlace PositionedPlace(float anchor, int direction, const Wall& wall) const;

  // `start` is the hero's edge and the height at which the word begins.
  std::vector<vec2> RepositionWcLetters(vec2 start, int direction) const;
  // `remainingLetterValue`: how much closer they stand than on the board, on this screen.
  std::vector<PlacedBoardLetter> RepositionRemainingWcLetters(const std::vector<vec2>& word_places,
                                                              int direction, bool stack,
                                                              float remainingLetterValue) const;
};
