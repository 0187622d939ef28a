// This folder is for whoever builds the game: parts of the scenes that show what there is, and of
// the developers' console. Nothing in a chapter needs them.
//
// Which moves the showroom is to show; the program's --moves says it.
#pragma once
#include <string>

struct Moves {
  static inline std::string asked;  // "monsters/doom_figure", or "hero:walk,run"
};
