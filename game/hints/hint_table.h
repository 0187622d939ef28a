// The hints of the places, each a sentence that may hide the words of its solution. A line of
// content/text/HintSystem/hints is a number, the sentence, those words, and what they mean, in
// English and in German:
//
//   10;Say where you want to end up, and be on board.;UP;where the sky is;hinauf
//
// They are said in capitals, so that the words can be found in them. Other languages can't hide
// English words: there the solution follows in a line of its own.
#pragma once
#include <string>
#include <vector>

#include "engine/math.h"

struct Hint {
  int id = -1;
  std::string wordsOfWisdom;
  std::vector<std::string> solutions;
  std::string answer;
  std::string definition;  // of the solution; where there is an answer, that tells it

  bool HasSolution() const { return !solutions.empty() || !answer.empty(); }
  bool HidesSolution() const;  // or the sentence has no word that could shine
  // With colours for the solution and for all that surrounds it.
  std::string Highlighted(const Color& solution, const Color& rest) const;

  static const Hint* Find(int id);  // in the player's language; none has that number
};
