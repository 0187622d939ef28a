// Which moves the showroom is to show; the program's --moves says it.
#pragma once
#include <string>

struct Moves {
  static inline std::string asked;  // "monsters/doom_figure", or "hero:walk,run"
};
