// A word with a way of its own. Whoever brings that along enters it, and those who read words only
// ask what it is like:
//
//   const Register<OwnWord> word{{"ongine", {.counts_as = "on", .holds_together = false}}};
//
// What words do to a thing is up to that: see game/world/thing_kind.h. Words that come alive are in
// word_monster.h, and hidden ones in game/world/hidden_word.h.
#pragma once
#include "game/foundation/register.h"

class WordCraft;

struct OwnWord {
  static constexpr const char* kWhat = "word with a way of its own";

  const char* counts_as = nullptr;  // whoever spells it has found that; no dictionary has it
  bool holds_together = true;       // when he pushes it
  bool heavy = false;               // it sounds so, and has no mark above it
  bool withstands_walls = false;    // that press it
  int shines = 0;                   // only so many letters of it do, from the first; 0: all
  float light = 0;                  // letters/letter.json has its colours
  bool (*marked)() = nullptr;       // whether it has a mark just now; none: always

  // A hidden word: whether anybody answers it here. A word is known by its number in the last
  // check.
  bool (*answered)(int word) = nullptr;  // none: always

  // It leaves play: as soon as it stands, unless he carries a letter of it, or works for its thing.
  void (*stands)(WordCraft& words, int word) = nullptr;
  void (*works)(WordCraft& words, int word) = nullptr;

  static const OwnWord& Of(std::string_view word) {  // most are like all others
    static const OwnWord plain;
    const OwnWord* own = Register<OwnWord>::Find(word);
    return own ? *own : plain;
  }
};
