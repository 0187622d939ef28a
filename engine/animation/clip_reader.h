// How controllers read the clips in their files.
#pragma once
#include <initializer_list>
#include <string_view>

#include "engine/animation/controller.h"

// Adds a clip, and the properties that it moves, to the controller; gives the clip's number.
int ReadClip(Controller& controller, std::string_view name, const Data& data);

// Reports every member of an object that isn't one of these.
void Allow(const Data& data, std::initializer_list<std::string_view> keys);

// Visits the members of a part that may be left out.
template <class F>
void ForEachIn(const Data& data, std::string_view part, F visit) {
  if (!data.Has(part)) return;
  Data members = data[part];
  if (members.IsObject()) members.ForEach(visit);
  else members.Expect("an object");
}
