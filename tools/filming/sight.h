// What is to be seen in play right now: how much soil, and how well he and the letters stand out.
#pragma once
#include <string>
#include <vector>

#include "tools/filming/eyes.h"

struct Sight {
  struct Thing {
    std::string name;  // "he" comes first, if he is there; then such as "the b"
    Look look;
  };
  float soil = 0;  // of the picture
  std::vector<Thing> things;

  static Sight Now();
};
