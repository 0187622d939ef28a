// What the numbers of a component may be, where another one would take all memory or all time, or
// mean nothing. It stands beside the component's COMPONENTS(...):
//
//   const Limits<Flames> limits{{"width", 0, 200}, {"tongues", 0.1, 10}};
//
// Whoever says something else is told so, and his file is refused like one with a misspelled field.
// In a list, such as a size, it holds for each number.
#pragma once
#include <initializer_list>
#include <string_view>

#include "engine/object/type.h"

class Data;

struct Limit {
  std::string_view field;
  double least, most;
};

void SetLimits(const Type& type, std::initializer_list<Limit> limits);
// Reports what is too small or too great for this field of the type, so nobody has to read it.
bool KeepsLimits(const Type& type, std::string_view field, const Data& value);

template <class C>
struct Limits {
  Limits(std::initializer_list<Limit> limits) { SetLimits(TypeOf<C>(), limits); }
};
