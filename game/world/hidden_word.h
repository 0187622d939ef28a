// A hidden word: the world reacts to it wherever it is spelled, for as long as it stands. One that
// does something new enters itself from a file of its own, and needs no other:
//
//   const Register<HiddenWord> moss{{"moss", {.begin = Grow, .end = Wither}}};
//
// One that does the same as another is a line of text/EasterEggs/EasterEggWords/worldEasterEggs:
//
//   lichen = moss
#pragma once
#include <string>
#include <vector>

#include "engine/object/object.h"
#include "game/foundation/register.h"
#include "game/words/word_list.h"  // it makes one

class Letter;
class WorldEasterEggs;

struct HiddenWord {
  static constexpr const char* kWhat = "hidden word";
  using Letters = std::vector<Ref<Letter>>;

  // The word's number goes with whatever it notes in the eggs, and is forgotten at its end.
  void (*begin)(WorldEasterEggs& eggs, int egg, const Letters& letters);
  void (*end)(WorldEasterEggs& eggs, int egg) = [](WorldEasterEggs&, int) {};

  static WordList All();  // those of the text first
  // With the words at which he reacts or changes: all that can be collected.
  static std::vector<std::string> Collection();
  static const HiddenWord* Named(const std::string& word);
};
