// What a thing does that words drive. Each kind is known by the name that scenes give it
// ("assetType"), and enters itself from the file of its machine, monster or weather:
//
//   static const Register<ThingKind> kind{{"solid_wall", {.act = TurnSolid}}};
//
// Those that take only a line stand together in thing_kinds.cpp. Whatever a kind moves it calls by
// name, so it works with whoever answers.
#pragma once
#include <string>

#include "game/foundation/register.h"

class Assets;

struct ThingKind {
  static constexpr const char* kWhat = "kind of thing";

  // Its word is spelled, or broken. Levers have no word.
  void (*act)(Assets& thing, bool on, const std::string& word);
  void (*begin)(Assets& thing) = nullptr;  // before its first frame
  void (*frame)(Assets& thing) = nullptr;
  // That its animator must know; kWord: one named after each of its words.
  const char* flag = nullptr;
  static constexpr const char* kWord = "";
  bool animated = true;       // it looks for an animator, and shows there whether it is on
  bool solves_puzzle = true;  // each of its words is another solution
};
