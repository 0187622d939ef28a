// Scripted input: how a script is written stands in input.h.
#pragma once
#include "engine/input/deed.h"

class Script {
 public:
  static void Open(const std::string& file);  // empty: none
  static void Poll(double now, std::vector<Deed>& deeds);
};
