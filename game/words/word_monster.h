// A word that turns into a monster when it comes to life. Each monster enters its word from its own
// file, and the word-crafting engine only asks who is there:
//
//   const Register<WordMonster> word{
//       {"doom", {.figure = "monsters/doom_build_up", .letter = 1, .aside = 1, .above = -1}}};
//
// It lives in the chapters that have its figure among their SpecialPrefabs; elsewhere its word
// stays a word. The letters glide into the figure, which then lives in their place.
#pragma once
#include <vector>

#include "engine/object/object.h"
#include "game/foundation/register.h"

class Letter;

struct WordMonster {
  static constexpr const char* kWhat = "monster's word";
  using Letters = std::vector<Ref<Letter>>;
  using Places = std::vector<Ref<Transform>>;

  static constexpr float kComesToLife = 1.4f;  // seconds after its word was found

  const char* figure;  // the template

  // Where it stands: beside one letter of its word, in half heights of it above its middle.
  int letter = 0;
  float aside = 0, above = 0;

  bool eats_words = false;  // it comes to life even right beside one that has an opposite
  int (*way_on)(vec2 from) = nullptr;  // where it will want to go: 1 is right, 0 anywhere

  // ---- a figure with a MonsterBuildUp does the rest by itself
  bool looks_at_hero = false;                 // while it grows
  Places (*places)(const Object&) = nullptr;  // for the letters
  Routine (*wake)(Ref<Object> figure, Letters letters) = nullptr;
};
