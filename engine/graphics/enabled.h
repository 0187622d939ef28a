// The components of a class that are enabled now, in the order in which they were. Each class adds
// and removes itself.
#pragma once
#include <vector>

template <class T>
std::vector<T*>& AllEnabled() {
  static auto* all = new std::vector<T*>;
  return *all;
}
