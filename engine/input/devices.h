// The player's own keyboard, mouse, screen and pads, and what the system tells the window.
#pragma once
#include "engine/input/deed.h"

class Devices {
 public:
  static void Open(bool headless);  // then only the end of the program is heard of
  static void Poll(std::vector<Deed>& deeds);
  static void Close();
};
