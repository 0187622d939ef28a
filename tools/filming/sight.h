// What is to be seen in play right now: how much soil, how well he and the letters stand out, what
// lies in the distance, and what comes of a word.
#pragma once
#include <map>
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
  bool distance = false;  // a set of the segment, or a sun that fills the sky

  static Sight Now();
};

// Whoever spells a word should see what it moves.
class Driven {
 public:
  std::vector<std::string> Unseen();  // each frame: words whose thing has stayed out of the picture

 private:
  struct Begun {
    bool works = false, settled = true;  // seen, or told
    double since = 0;
  };
  std::map<const Object*, Begun> begun_;
};
