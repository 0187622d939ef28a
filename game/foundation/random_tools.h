// Chance, as the play asks for it.
#pragma once
#include <utility>

#include "engine/random.h"

namespace myClasses::MyRandom {

inline bool TossACoin() { return Random::Int(0, 100) < 50; }

// Of an array or a text that isn't empty.
template <class L>
auto RandomElement(const L& list) {
  return list[static_cast<size_t>(Random::Int(0, static_cast<int>(list.size())))];
}

// No element keeps its place, so two are always swapped.
template <class L>
void RandomizeArray(L& list) {
  for (int i = static_cast<int>(list.size()) - 1; i > 0; --i)
    std::swap(list[i], list[Random::Int(0, i)]);
}

}  // namespace myClasses::MyRandom
