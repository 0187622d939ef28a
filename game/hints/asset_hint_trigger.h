// What becomes of a hint when a word works. Both tables, first_hint_triggers and
// second_hint_triggers in content/text/HintSystem, have lines such as
//
//   53;simple;door;off      while hint 53 helps: whoever opens the door needs no hint any more
//   21;chain;pull;inc       the one that its place names as the next helps
//
// with the kind of the thing between the hint and the word: "lie" for one that a Lie has swallowed.
#pragma once
#include <string>
#include <vector>

struct AssetHintTrigger {
  enum SwitchBehaviour { inc, off };

  int hint = -1;
  std::string assetType, wordCraft;
  SwitchBehaviour switchBehaviour = inc;

  static std::vector<AssetHintTrigger> ReadTable(const std::string& name);
};
