// Hidden words that change the world for as long as they stand.
#pragma once
#include <map>
#include <vector>

#include "engine/object/object.h"

class Letter;

class WorldEasterEggs : public Component {
 public:
  // Their numbers are places in the list of words. These make the picture old.
  enum EasterEggIndexes { PAST = 5, OLD = 6, RETRO = 26 };

  std::map<int, vec2> wordPosition;  // of words that work only near the hero; kept up to date

  void SwitchEasterEggs(int easterEggIndex, const std::vector<Ref<Letter>>& wordcraftLetters);
  void ResetEasterEggs(int easterEggIndex);

 private:
  void ShowPast(float seconds, bool condition);

  BOOST_DESCRIBE_CLASS(WorldEasterEggs, (Component), (), (), ())
};
