// Hidden words that make the world react wherever they are spelled, for as long as they stand.
#pragma once
#include <map>
#include <vector>

#include "engine/object/object.h"
#include "engine/resources/template.h"

class Letter;
struct HiddenWord;

class WorldEasterEggs : public Component {
 public:
  using Letters = std::vector<Ref<Letter>>;

  std::vector<Loaded<Template>> easterEggPrefabs;  // in the order of their list
  // ---- by word that works
  std::map<int, std::vector<Ref<Object>>> easterEggObjects;  // that it made
  std::map<int, Letters> letterLists;                        // that it changed
  int pasts = 0;                                             // so many of them show the past

  void SwitchEasterEggs(int easterEggIndex, const Letters& wordcraftLetters);
  void ResetEasterEggs(int easterEggIndex);
  void DestroyAllEasterEggs();  // after a death

  void Create() override;

 private:
  static const HiddenWord* WordOf(int egg);

  BOOST_DESCRIBE_CLASS(WorldEasterEggs, (Component), (), (), ())
};
